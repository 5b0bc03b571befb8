namespace Mrvn;

/// <summary>A state of a <see cref="CsStateMachine{TKey}"/>. Its steps must not wait for a transition of their own machine.</summary>
public abstract class CsState<TKey> where TKey : struct
{
    public virtual bool CanEnter(TKey fromKey) => true;
    public virtual Task OnEnterAsync(TKey fromKey) => Task.CompletedTask;
    public virtual Task OnExitAsync(TKey toKey) => Task.CompletedTask;
    public virtual void OnUpdate(float flDeltaTime) { }
}

/// <summary>
/// States whose enter and exit steps may take time. One transition runs at a time; of those requested meanwhile, only the latest is kept.
/// Every request reports whether the machine is in the requested state afterwards.
/// </summary>
public sealed class CsStateMachine<TKey> where TKey : struct
{
    sealed record PendingRequest(TKey Key)
    {
        public readonly CsTaskSource<bool> Source = new();
    }

    readonly Dictionary<TKey, CsState<TKey>> m_States = [];
    readonly string m_Name;
    TKey m_CurrentKey, m_PreviousKey;
    CsState<TKey>? m_Current;
    bool m_Transitioning;
    PendingRequest? m_Pending;

    public CsStateMachine(string? strName = null) => m_Name = string.IsNullOrEmpty(strName) ? typeof(TKey).Name : strName;

    static CsLogScope s_Log => CsLog.WithTag("Fsm");

    public TKey CurrentKey => m_CurrentKey;
    public TKey PreviousKey => m_PreviousKey;
    public bool IsTransitioning => m_Transitioning;

    public bool HasState(TKey key) => m_States.ContainsKey(key);

    public CsStateMachine<TKey> Register(TKey key, CsState<TKey> state)
    {
        ArgumentNullException.ThrowIfNull(state);
        if (!m_States.TryAdd(key, state))
            throw new InvalidOperationException($"状态机 {m_Name} 重复注册状态 {key}");
        return this;
    }

    public Task<bool> ChangeAsync(TKey next)
    {
        if (!HasState(next))
        {
            s_Log.E($"状态机 {m_Name} 未注册状态 {next}，切换请求被忽略");
            return Task.FromResult(false);
        }
        if (!m_Transitioning)
            return RunAsync(next);
        DropPending();
        m_Pending = new(next);
        return m_Pending.Source.Task;
    }

    void DropPending()
    {
        var pending = m_Pending;
        m_Pending = null;
        pending?.Source.TrySetResult(false);
    }

    async Task<bool> RunAsync(TKey next)
    {
        m_Transitioning = true;
        try { return await TransitAsync(next); }
        catch (Exception e)
        {
            s_Log.E($"状态机 {m_Name} 切换到 {next} 时异常，当前状态保持 {m_CurrentKey}: {e}");
            return false;
        }
        finally
        {
            m_Transitioning = false;
            if (m_Pending is { } pending)
            {
                m_Pending = null;
                RunPendingAsync(pending).Forget();
            }
        }
    }

    async Task RunPendingAsync(PendingRequest pending) => pending.Source.TrySetResult(await RunAsync(pending.Key));

    async Task<bool> TransitAsync(TKey next)
    {
        var from = m_CurrentKey;
        if (m_Current != null && EqualityComparer<TKey>.Default.Equals(from, next))
            return true;
        var target = m_States[next];
        if (!target.CanEnter(from))
        {
            s_Log.D(() => $"状态机 {m_Name}：{from} → {next} 被 CanEnter 拒绝");
            return false;
        }
        if (m_Current != null)
            await m_Current.OnExitAsync(next);
        (m_PreviousKey, m_CurrentKey, m_Current) = (from, next, target);
        s_Log.D(() => $"状态机 {m_Name}：{from} → {next}");
        await target.OnEnterAsync(from);
        return true;
    }

    /// <summary>Called once a frame by the owner, if its states need it.</summary>
    public void Update(float flDeltaTime) => m_Current?.OnUpdate(flDeltaTime);

    /// <summary>Waits for a running transition, then leaves the state it led to.</summary>
    public async Task StopAsync()
    {
        DropPending();
        while (m_Transitioning)
            await CsTimer.NextFrameAsync();
        if (m_Current is not { } old)
            return;
        var from = m_CurrentKey;
        (m_Current, m_CurrentKey, m_PreviousKey) = (null, default, from);
        s_Log.D(() => $"状态机 {m_Name}：{from} → 停机");
        try { await old.OnExitAsync(default); }
        catch (Exception e) { s_Log.E($"状态机 {m_Name} 退出状态 {from} 时异常: {e}"); }
    }

    public override string ToString() => $"{m_Name}[{m_CurrentKey}{(m_Transitioning ? " →" : "")}]";
}
