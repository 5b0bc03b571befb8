namespace Tests.Boot;

public static class Ended
{
    /// <summary>The result of a task that must already have ended, because tasks only end in steps of the app.</summary>
    public static T Now<T>(this Task<T> task)
    {
        Assert.True(task.IsCompleted, "the task is still running");
        return task.GetAwaiter().GetResult();
    }
}
