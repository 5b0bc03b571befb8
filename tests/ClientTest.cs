namespace Tests;

/// <summary>A test inside a fresh app. All single instances belong to it and are disposed with it.</summary>
public abstract class ClientTest : IDisposable
{
    readonly IDisposable _stay;

    protected ClientTest(AppOptions? options = null)
    {
        App = new(options);
        _stay = App.Enter();
    }

    protected App App { get; }

    public virtual void Dispose()
    {
        _stay.Dispose();
        App.Dispose();
        GC.SuppressFinalize(this);
    }
}
