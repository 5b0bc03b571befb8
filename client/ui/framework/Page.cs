using System.Reflection;

namespace Mrvn;

/// <summary>
/// Base class of pages and popups. <see cref="Draw"/> shows the current state of the game. It runs when the page appears and after every
/// event that the page handles, at most once a frame, so no code has to track what changed.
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

    /// <summary>
    /// Draws everything that depends on the state of the game. Events that need no handler of their own are listed above it:
    /// [Hears("EventBagChanged")].
    /// </summary>
    protected virtual void Draw() { }

    /// <summary>Called every second while the page is visible, for countdowns.</summary>
    protected virtual void EverySecond() { }

    /// <summary>Redraws the page at the end of this frame. For selections made on the page itself.</summary>
    protected void Redraw() => App.Single<Redraws>().Add(this);

    protected override void Shown() => Redraw();

    protected override void Update()
    {
        if (Time.Now < m_flNextSecond)
            return;
        m_flNextSecond = Time.Now + 1;
        EverySecond();
    }

    /// <summary>Pages that need to be redrawn. They are drawn at the end of the frame.</summary>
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

        // Drawing a page may change a selection that another page shows. That page is then drawn in the same frame too, but none is drawn
        // twice.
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
