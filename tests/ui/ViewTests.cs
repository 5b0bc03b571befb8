/*
 * Checks how CsUIManager keeps track of views, from their registration through updates and
 * searches to their removal. The constructor starts a client with a single template and two update
 * managers, and App.Step then drives the frames. CsPanelCounter counts the calls it gets, so a
 * test compares these counters with the number of steps it has made.
 */
using Mrvn;
using Tests.Boot;

namespace Tests.Views;

/// <summary>Views register for updates and searches, and are removed when they are destroyed.</summary>
public sealed class ViewTests : ClientTest
{
    public ViewTests()
        : base(
            new()
            {
                Sources =
                [
                    new TextSource
                    {
                        ["PkgConfig.json"] = """{"EPlayMode":1,"Url":""}""",
                        ["GUI/Counter.ui"] = "box Counter class=CsPanelCounter",
                    },
                ],
                Log = _ => { },
            }
        ) =>
        App.Do(() => { new Node("UpdateManager").Add<CsUpdateManager>(); new Node("Second").Add<CsUpdateManager>(); });

    public class CsPanelCounter : CsUIView
    {
        public int Updates, Begun, Ended;
        /// <summary>
        /// Runs after Updates has been raised, so an update that throws here is still counted.
        /// </summary>
        public Action? Next;

        protected override void Initialize() => Begun++;
        protected override void OnFinalize() => Ended++;

        public override void OnUpdate(float flTime)
        {
            Updates++;
            Next?.Invoke();
        }
    }

    /// <summary>
    /// Adds nothing to its base but a type of its own, which the tests expect in the Toast layer,
    /// while the base belongs to HUD.
    /// </summary>
    public sealed class CsPopupToastCounter : CsPanelCounter;

    [Fact]
    public void A_view_is_updated_from_its_start_until_it_is_destroyed()
    {
        var view = App.Do(() => new Node("PanelCounter(Clone)").Add<CsPanelCounter>());
        App.Step();
        // The constructor has added two, and one must give way, or each view would be updated
        // twice per frame.
        Assert.Single(Scenes.FindAll<CsUpdateManager>());
        App.Do(() => view.Node.Active = false);
        App.Step();
        view.Node.Active = true;
        App.Step();
        // Three steps give three updates, although the view was inactive during the second one:
        // hiding a view doesn't stop its updates.
        Assert.Equal((1, 3, 1), (view.Begun, view.Updates, CsUIManager.Instance.Count));
        App.Do(() => view.Node.Destroy());
        App.Step();
        App.Step();
        // Of the two steps after Destroy, one still reaches the view, so the count goes from 3 to
        // 4 and not to 5.
        Assert.Equal((1, 4, 0), (view.Ended, view.Updates, CsUIManager.Instance.Count));
    }

    [Fact]
    public void A_view_that_fails_does_not_stop_the_others()
    {
        var said = new List<string>();
        App.Logged += line => said.Add(line.Text);
        var (torn, whole) = App.Do(() => (new Node("Torn").Add<CsPanelCounter>(), new Node("Whole").Add<CsPanelCounter>()));
        torn.Next = () => throw new InvalidOperationException("no ink");
        App.Step();
        Assert.Equal((1, 1), (torn.Updates, whole.Updates));
        // The log has to name the node as well as the error, so that the failing view can be
        // found.
        Assert.Contains(said, line => line.Contains("Torn") && line.Contains("no ink"));
    }

    [Fact]
    public void Views_are_found_by_name_class_and_layer()
    {
        var (panel, toast) = App.Do(() => (new Node("Board").Add<CsPanelCounter>(), new Node("News (Clone)").Add<CsPopupToastCounter>()));
        App.Step();
        var views = CsUIManager.Instance;
        // Case doesn't matter, endings such as "Component(Clone)" are ignored, and the name of the
        // node works as well as that of the class.
        foreach (var name in (string[])["CsPanelCounter", "panelcounter", "PanelCounterComponent(Clone)", "board"])
            Assert.Same(panel, views.Get(name));
        Assert.Null(views.Get(""));
        Assert.Same(toast, views.Get<CsPopupToastCounter>());
        Assert.Equal([toast], views.GetOpenByLayer(EnUIViewLayer.Toast));
        Assert.Equal("已打开界面(2): CsPanelCounter(Board)[HUD], CsPopupToastCounter(News)[Toast]", views.Dump());
        views.Close<CsPopupToastCounter>();
        // Closing hides a view but leaves it registered, so it can still be found.
        Assert.Equal((false, true), (views.IsOpen("News"), views.Get("News") != null));
    }

    [Fact]
    public void Opening_a_view_twice_at_once_creates_it_only_once()
    {
        App.Do(() => { CsBoot.EnableHotfix = false; CsBoot.EnsureStarted(); });
        // Both calls are made before a frame passes, so the second one comes while the first is
        // still loading and has to share its result.
        var opening = App.Do(() =>
            Enumerable.Range(0, 2).Select(_ => CsUIManager.Instance.OpenAsync<CsPanelCounter>("GUI/Counter", bActivate: false)).ToArray()
        );
        var wrong = App.Do(() => CsUIManager.Instance.OpenAsync<CsPopupToastCounter>("GUI/Counter"));
        for (var i = 0; i < 5; i++) App.Step();
        Assert.Same(opening[0].Now(), opening[1].Now());
        Assert.Equal(("Counter", false), (opening[0].Now()!.Node.Name, opening[0].Now()!.IsOpen));
        // The template makes a CsPanelCounter, so a request for another class ends with null and
        // leaves no second view behind.
        Assert.Null(wrong.Now());
        Assert.Single(CsUIManager.Instance.GetAll());
    }
}
