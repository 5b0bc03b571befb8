namespace Mrvn;

/// <summary>
/// Holds the only instance of a class, created on first use. It belongs to the app that is being stepped, so that several clients can run
/// in one process. The class itself offers it as <c>Instance</c>.
/// </summary>
public static class CsSingleton<T> where T : class, new()
{
    public static T GetInstance() => App.Single<T>();

    public static bool IsCreated() => App.HasSingle<T>();
}
