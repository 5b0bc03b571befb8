/*
 * Gathers the build's identity as compile-time constants; their values are copied into the code
 * that uses them, so dependent assemblies need rebuilding after a change.
 */
namespace Mrvn;

/// <summary>The identity of this build.</summary>
public static class AuthSettings
{
    public const string ServerType = "4";
    public const string ServiceCode = "1";
    public const string BulidNumber = "3";
    public const string Version = "1.0.0";
    public const string VersionName = "1.0.0";
    public const string BundleIdentifier = "org.morvane.client";
    public const string GateApiUrl = "https://gate.morvane.example/gate";
}
