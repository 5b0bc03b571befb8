namespace Engine;

/// <summary>
/// The folder with everything that a publisher's server would deliver. It is next to the program or, in a checkout, above it.
/// </summary>
public static class ContentFolder
{
    static readonly Lazy<string> s_home = new(Find);

    public static string Home => s_home.Value;

    static string Find()
    {
        foreach (var start in new[] { AppContext.BaseDirectory, Environment.CurrentDirectory })
            for (var at = new DirectoryInfo(start); at is not null; at = at.Parent)
                if (File.Exists(Path.Combine(at.FullName, "content", "theme.ui"))) return Path.Combine(at.FullName, "content");
        throw new DirectoryNotFoundException("the folder content/ was not found beside or above the program");
    }
}
