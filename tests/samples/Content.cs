namespace Samples;

/// <summary>An app with the game's content and the small templates of the samples.</summary>
public static class Content
{
    public static App NewApp(Action<LogLine>? log = null, IMetrics? metrics = null, bool previews = false) => new(new()
    {
        Sources = [new FolderSource(Path.Combine(ContentFolder.Home, "../tests/samples/content")), new FolderSource(ContentFolder.Home)],
        Layers = ["Default", "Monster"],
        Log = log ?? Console.Error.WriteLine,
        Metrics = metrics ?? new RoughMetrics(),
        Previews = previews,
    });
}
