using System.Reflection;

namespace Mrvn;

/// <summary>
/// Base of pages and popups. <see cref="Draw"/> shows everything as the game is now. It runs when the page appears and after
/// every event that the page hears, at most once a frame, so nobody has to remember what changes where.
/// </summary>
public abstract class Page : GameView
{
    float m_flNextSecond;

    protected override void Created()
    {
        base.Created();
        var draw = GetType().GetMethod(nameof(Draw), BindingFlags.Instance | BindingFlags.NonPublic, [])!;
        m_wiring.Follow(Redraw, draw.GetCustomAttribute<HearsAttribute>()?.Names ?? [], Sources);
    }

    /// <summary>Writes all that depends on the game; for some windows that is nothing. Events without a handler of their own stand above it: [Hears("EventBagChanged")].</summary>
    protected virtual void Draw() { }

    /// <summary>While the page is shown: for times that run.</summary>
    protected virtual void EverySecond() { }

    /// <summary>Draws the page before this frame is seen. For choices that the player makes on the page itself.</summary>
    protected void Redraw() => App.Single<Redraws>().Add(this);

    protected override void Shown() => Redraw();

    protected override void Update()
    {
        if (Time.Now < m_flNextSecond)
            return;
        m_flNextSecond = Time.Now + 1;
        EverySecond();
    }

    /// <summary>The pages with news. They are drawn when everything else of the frame has happened.</summary>
    sealed class Redraws
    {
        readonly List<Page> m_listStale = [];
        readonly HashSet<Page> m_setDrawn = [];

        public Redraws() => App.Current.Every(Phase.AfterUpdate, DrawAll);

        public void Add(Page page)
        {
            if (!m_listStale.Contains(page))
                m_listStale.Add(page);
        }

        // A page may choose something that another one shows: that one is drawn now, too, but nobody twice in a frame.
        void DrawAll()
        {
            m_setDrawn.Clear();
            for (var i = 0; i < m_listStale.Count;)
            {
                var page = m_listStale[i];
                if (!m_setDrawn.Add(page))
                    i++;
                else
                {
                    m_listStale.RemoveAt(i);
                    Draw(page);
                }
            }
        }

        static void Draw(Page page)
        {
            if (page == null || !page.Node.ActiveInTree)
                return;
            try { page.Draw(); }
            catch (Exception e) { Log.Failure(e, page); }
        }
    }
}
