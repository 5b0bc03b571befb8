namespace Tests.Boot;

public static class Ended
{
    /// <summary>The result of a task that must have ended by now: steps end it, not waiting.</summary>
    public static T Now<T>(this Task<T> task)
    {
        Assert.True(task.IsCompleted, "the task is still running");
        return task.GetAwaiter().GetResult();
    }
}
