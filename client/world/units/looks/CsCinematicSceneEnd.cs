namespace Mrvn;

/// <summary>
/// The ending of the story: a series of shots, each with a line of text below it. Children of "From7" appear from the seventh shot on, at
/// nightfall. The hero stands among the others, who give him the coat they have made; anyone else who happens to be in the square is
/// hidden. The player can skip it.
/// </summary>
public class CsCinematicSceneEnd : CsCinematicScene
{
    const float c_flFade = .6f;

    readonly string m_strLines = "";
    readonly int m_nCostumeId, m_nCostumeShot;
    readonly float m_flNight;
    Node? m_trWords;
    CsEquipment? m_equipment;
    int m_nShot = -1;
    float m_flEnd = float.MaxValue;

    static CsUIData UI => CsUIData.Instance;

    public override void Init()
    {
        base.Init();
        Node.Get<Camera>("Camera").Mask &= ~Physics.Layers("Player", "Hero", "Monster", "Npc");
        ShowNames(false);
        ShowHero();
        m_trWords = UI.LoadAsset<Template>("GUI/MainUI/FilmWords")!.Create(Scenes.GetNode("Canvas2/PopupList"), "FilmWords");
        UI.SetText(m_trWords.Get("ButtonSkip/Text"), "PUBLIC_SKIP", true);
        UI.SetButton(m_trWords.Get("ButtonSkip"), FadeOut);
        Watch();
    }

    static void ShowNames(bool bShow)
    {
        if (Scenes.FindNode("PanelHUD") is var names && names != null)
            names.Rect.Alpha = bShow ? 1 : 0;
    }

    void ShowHero()
    {
        var nJobId = new CsHeroCustomData(CsGameData.Instance.MyHeroInfo!).JobId;
        var model = CsIngameData.Instance.LoadAsset<Template>($"GUI/Common/Character{nJobId}")?.Create(Node.Get("Hero"));
        if (model == null)
            return;
        if (model.Find<Agent>() is { } agent)
            agent.Enabled = false;
        model.Tag = "Untagged";
        m_equipment = model.Find<CsEquipment>();
        Dress(0);
    }

    void Dress(int nCostumeId)
    {
        var look = new CsHeroCustomData(CsGameData.Instance.MyHeroInfo!);
        look.SetCostum(nCostumeId, 0);
        if (m_equipment != null)
            m_equipment.MidChangeEquipments(look, false);
    }

    protected override void Watch()
    {
        if (Time.Now > m_flEnd)
            Leave();
        else if (m_flEnd < float.MaxValue)
            return;
        else if (!IsPlaying || Left < c_flFade)
            FadeOut();
        else
            Cut(ShotAt(Director.Time));
    }

    int ShotAt(float flTime)
    {
        var nShot = 0;
        while (nShot < Director.Film!.TrackCount - 1 && flTime >= Director.Film.EndOf(nShot))
            nShot++;
        return nShot;
    }

    void Cut(int nShot)
    {
        if (nShot == m_nShot)
            return;
        m_nShot = nShot;
        if (nShot + 1 == m_nCostumeShot)
            Dress(m_nCostumeId);
        foreach (var group in Node.Children.Where(child => child.Name.StartsWith("From", StringComparison.Ordinal)))
            if ((group.Active = nShot + 1 >= int.Parse(group.Name.AsSpan(4))) && Air.Main is var air && air != null)
                air.Hour = m_flNight;
        var line = m_trWords!.Get("TextLine");
        line.Active = false; // toggled so that each line fades in again
        UI.SetText(line, $"{m_strLines}{nShot + 1}", true);
        line.Active = true;
    }

    void FadeOut()
    {
        if (m_flEnd < float.MaxValue)
            return;
        m_flEnd = Time.Now + c_flFade;
        CsGameEventToUI.Instance.OnEventFade(bFadeStart: true, bFast: false);
    }

    void Leave()
    {
        CsMainQuestManager.Instance.IsEndDue = false;
        if (CsGameData.Instance.MyHeroTransform is var hero && hero != null && hero.Find<CsMyPlayer>() is { } player)
            player.DirectingEnd(); // tells the server that the hero has seen it, wherever he plays next
        CsIngameData.Instance.IngameManagement?.DirectingEnd(false);
        CsGameEventToUI.Instance.OnEventFade(bFadeStart: false, bFast: false);
        End();
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        if (m_trWords != null)
        {
            m_trWords.Destroy();
            ShowNames(true);
        }
    }
}
