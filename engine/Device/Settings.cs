namespace Engine;

/// <summary>
/// Small values that the client keeps on this device, by key. A value is on disk when the call returns: a crash loses
/// nothing that was set before.
/// </summary>
public static class Settings
{
    static SettingsFile File => App.Single<SettingsFile>();

    public static int GetInt(string key, int otherwise = 0) => File.Values.Find(key) is int value ? value : otherwise;
    public static float GetFloat(string key, float otherwise = 0) => File.Values.Find(key) is float value ? value : otherwise;
    public static string GetString(string key, string otherwise = "") => File.Values.Find(key) as string ?? otherwise;

    public static void Set(string key, int value) => File.Values.Set(key, value);
    public static void Set(string key, float value) => File.Values.Set(key, value);
    public static void Set(string key, string value) => File.Values.Set(key, value);

    public static bool Has(string key) => File.Values.Find(key) is not null;
    public static void Remove(string key) => File.Values.Set(key, null);

    /// <summary>Ensures that everything survives even a power cut.</summary>
    public static void Save() => File.Values.Save();

    /// <summary>Reads the values again because another copy of the program has used this folder.</summary>
    public static void Reload()
    {
        File.Values.IsLeftAlone = true;
        App.SetSingle(new SettingsFile());
    }

    sealed class SettingsFile : IDisposable
    {
        public readonly ValueFile Values = new(Path.Combine(App.Current.DataFolder, "settings.jsonl"));

        public void Dispose() => Values.Dispose();
    }
}
