namespace Mrvn;

/// <summary>
/// Shows places without running the game: <c>./play --scene Tryout</c>. T, Y, U, I, O and P load the lands; K and L select the highest and
/// the lowest graphics quality. Its child nodes survive scene changes. If another scene is already loaded, it removes itself at once.
/// </summary>
public class CsSceneLoad : Component
{
    static readonly (Key Key, string Scene)[] s_aLand =
    [
        (Key.Y, "Area1_Zarivoz"),
        (Key.U, "Area2_Alliance"),
        (Key.I, "Area3_PalmirGorge"),
        (Key.O, "Area6_Rondo"),
        (Key.P, "Area5_Sirag"),
        (Key.T, "Area7_Valmore"),
    ];

    float fHeroMid = 1;
    Node? GOCam;

    /// <summary>Only this scene is loaded, so no game is running.</summary>
    public static bool IsAlone => Scenes.All.Count == 1;

    protected override void Created()
    {
        if (!IsAlone)
        {
            Node.Destroy();
            return;
        }
        Node.Survive();
        OnBtnSelectScene(s_aLand[0].Scene);
    }

    protected override void Update()
    {
        if (GOCam == null && Scenes.FindNode("Camera/Main Camera") is { } camera)
            Take(camera);
        foreach (var (key, strScene) in s_aLand)
            if (Input.WasHit(key))
                OnBtnSelectScene(strScene);
        if (Input.WasHit(Key.K))
            postTurnOn();
        if (Input.WasHit(Key.L))
            postTurnOff();
    }

    void Take(Node camera)
    {
        GOCam = camera;
        CsIngameData.Instance.InGameCamera!.ChangeNewState(EnCameraMode.Camera3D);
        CsIngameData.Instance.HeroCenter = fHeroMid;
    }

    public void OnBtnSelectScene(string str) => Scenes.Load(str);

    public void postTurnOn() => Quality.Level = 2;
    public void postTurnOff() => Quality.Level = 0;
}
