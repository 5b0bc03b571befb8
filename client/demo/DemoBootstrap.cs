namespace Morvane.Demo;

/// <summary>Connects the parts of the scene, and switches to other scenes.</summary>
public sealed class DemoBootstrap : Component
{
    const string Demo = "NewPlayerStory_Demo", Init = "Init";

    // Set by the scene.
    public DemoWorld m_world;
    public DemoNavStreamer m_nav;
    public DemoPlayerController m_player;
    public DemoDialogPresenter? m_dialog;
    public DemoGuideDirector? m_guide;
    public DemoDebugHud? m_hud;

    bool m_sceneLoading;

    protected override void Started()
    {
        m_world.Bind(m_player.Node, m_nav);
        m_nav.Bind(m_world, m_player.Node);
        m_player.Bind(m_nav, m_dialog, m_player.Visual, m_player.Camera);
        m_player.SetControlEnabled(false);
        if (m_guide != null) m_guide.Begin();
    }

    public void RestartDemo() => Change(Demo);

    public void ReturnToInit() => Change(Init);

    public void QuitDemo() => App.AskToEnd();

    void Change(string scene)
    {
        if (m_sceneLoading) return;
        m_sceneLoading = true;
        Run(LoadScene(scene));
    }

    // A failed load is done too, so the next request is accepted.
    IEnumerator<Wait> LoadScene(string scene)
    {
        var loading = CsRes.LoadSceneAsync(scene);
        while (!loading.IsDone) yield return Wait.Frame;
        m_sceneLoading = false;
    }

    protected override void Destroyed()
    {
        if (m_world != null) m_world.ResetField(m_world.Seed);
    }
}
