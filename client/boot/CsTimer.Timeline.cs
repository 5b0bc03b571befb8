namespace Mrvn;

public static partial class CsTimer
{
    /// <summary>The timers of one clock in the order in which they are due.</summary>
    sealed class Timeline(CsTimerClock m_Clock)
    {
        readonly List<CsTimerEntry> m_Entries = new(256);
        readonly List<(long Id, CsTimerEntry Entry)> m_Due = new(64);

        // After those that are due at the same time.
        public void Add(CsTimerEntry entry)
        {
            int lo = 0, hi = m_Entries.Count;
            while (lo < hi)
            {
                var mid = (lo + hi) / 2;
                if (m_Entries[mid].DueTime > entry.DueTime) hi = mid;
                else lo = mid + 1;
            }
            m_Entries.Insert(lo, entry);
        }

        public void Remove(CsTimerEntry entry) => m_Entries.Remove(entry);

        public void Clear()
        {
            m_Entries.Clear();
            m_Due.Clear();
        }

        /// <summary>Runs what is due. Timers added by a callback run in the next frame at the earliest.</summary>
        public void Tick()
        {
            var dNow = Now(m_Clock);
            m_Due.Clear();
            foreach (var entry in m_Entries)
            {
                if (entry.DueTime > dNow) break;
                m_Due.Add((entry.Id, entry));
            }
            m_Entries.RemoveRange(0, m_Due.Count);
            for (var i = 0; i < m_Due.Count; i++)
                Run(m_Due[i].Id, m_Due[i].Entry, dNow);
        }

        void Run(long lId, CsTimerEntry entry, double dNow)
        {
            // An earlier callback may have cancelled it, and the entry may already serve another timer.
            if (Here.Entries.GetValueOrDefault(lId) != entry)
                return;
            if (entry.TimerClass == CsTimerClass.Repeated)
                RunRepeated(entry, dNow);
            else
            {
                var (callback, owner) = (entry.Callback, entry.Owner);
                RemoveEntry(entry)?.TrySetResult();
                if (callback != null && IsOwnerAlive(owner))
                    InvokeOnce(callback, lId);
            }
        }

        void RunRepeated(CsTimerEntry entry, double dNow)
        {
            if (!IsOwnerAlive(entry.Owner))
            {
                if (CoreLog.IsDevelopmentBuild)
                    Log.Info($"[{TagTimer}] 定时器 id={entry.Id} 归属已销毁，自动移除");
                RemoveEntry(entry);
                return;
            }
            // Rescheduled before the callback, so that the callback can cancel it.
            entry.DueTime = dNow + entry.Interval;
            Add(entry);
            InvokeRepeated(entry);
        }

        static void InvokeOnce(Action callback, long lId)
        {
            try { callback(); }
            catch (Exception e) { Log.Error($"[{TagTimer}] 定时器回调异常 id={lId} class={CsTimerClass.Once}: {e}"); }
        }

        static void InvokeRepeated(CsTimerEntry entry)
        {
            var lId = entry.Id;
            try { entry.Callback!(); }
            catch (Exception e)
            {
                // The callback may have cancelled its timer before it failed.
                var nCount = entry.Id == lId ? ++entry.ErrorCount : 1;
                var strText = $"[{TagTimer}] 定时器回调异常 id={lId} class={CsTimerClass.Repeated} (第 {nCount} 次): {e}";
                if (nCount == 1) Log.Error(strText);
                else if (CoreLog.IsDevelopmentBuild) Log.Info(strText);
            }
        }
    }
}
