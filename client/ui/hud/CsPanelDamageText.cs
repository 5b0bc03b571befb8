namespace Mrvn;

/// <summary>
/// Floating numbers for damage, healing and experience. Each is a new copy of a template that animates and then removes itself. In story
/// dungeons a badge counts the hero's hits.
/// </summary>
public partial class CsPanelDamageText : HudPanel
{
    const int m_nFontSize = 42;
    const float c_flDamageTime = 2.5f;
    const string c_strRoot = "GUI/Common/";

    static readonly Vector2 s_vtHpText = new(800, 360), s_vtExpText = new(900, 200);

    const float c_flSeenTime = 1.1f, c_flWidth = 45, c_flHeight = 30;

    /// <summary>
    /// Numbers over a unit are spread out side by side; those that belong to the player's hero form two columns. Gains are wider, so they
    /// form one: first downwards, then upwards.
    /// </summary>
    static readonly Vector2[] s_avtFan = [default, new(54, -10), new(-54, -10), new(96, -30), new(-96, -30)],
        s_avtColumns = [.. Enumerable.Range(0, 10).Select(n => new Vector2(n / 5 * 70, n % 5 * -c_flHeight))],
        s_avtRows = [.. Enumerable.Range(0, 10).Select(n => new Vector2(0, (n < 5 ? -n : n - 4) * c_flHeight))];

    /// <summary>Where the templates for the player's hero and for other units show the number, measured from their node.</summary>
    static readonly Vector2 s_vtBeside = new(68, 30), s_vtAbove = new(0, 45);

    /// <summary>Where texts are shown, and until when they can be read.</summary>
    readonly List<(Vector2 Position, float End)> m_listSeen = [];

    Template? m_goPlayer;
    Template? m_goEnemy;
    Template? m_goGuard;
    Template? m_goExp;
    Template? m_goHp;
    Template? m_goUpText;

    protected override object[] Sources => [ToUI, Hub, Dungeons];

    /// <summary>The canvas size for which the templates were designed.</summary>
    Vector2 CanvasSize => Node.FindAbove<Canvas>()!.Units;

    protected override void InitializeUI()
    {
        Node.Add<CanvasGroup>().TakesInput = false;
        m_goPlayer = Load("Player");
        m_goEnemy = Load("Enemy");
        m_goGuard = Load("Guard");
        m_goExp = Load("Exp");
        m_goHp = Load("Hp");
        InitializeCombo();
    }

    static Template? Load(string strName) => UI.LoadAsset<Template>(c_strRoot + strName);

    Node? Create(Template? template, string strName, Vector2 vtPosition)
    {
        var text = template?.Create(Node, strName);
        if (text != null)
            text.Rect.Position = vtPosition;
        return text;
    }

    [Hears("EventCreatDamageText")]
    void CreateDamageText(EnDamageTextType enDamageTextType, int nDamage, Vector2 vtPosition, bool bMyHero)
    {
        if (enDamageTextType is < EnDamageTextType.None or >= EnDamageTextType.Immortal)
            return;
        var template = !bMyHero ? m_goEnemy ??= Load("Enemy")
            : enDamageTextType == EnDamageTextType.Blocked ? m_goGuard ??= Load("Guard")
            : m_goPlayer ??= Load("Player");
        var text = Create(template, "DamageText", bMyHero ? CanvasSize / 2 : vtPosition / Config.ScaleFactor);
        if (text == null)
            return;
        var word = GetWord(enDamageTextType, bMyHero);
        FindRoom(text, bMyHero ? s_avtColumns : s_avtFan, bMyHero ? s_vtBeside : s_vtAbove, word != null);
        var bBig = enDamageTextType == EnDamageTextType.Critical && !bMyHero;
        Play(text, bBig ? "Damage/CriticalDamage" : "Damage/BasicDamage", nDamage.ToString("#,##0"));
        if (word is var (strLabel, strKey))
            Play(text, strLabel, Text(strKey));
        text.Get<Motion>("Damage").Play();
        text.Destroy(after: c_flDamageTime);
    }

    /// <summary>
    /// Moves a number to the first place where it and the word above it cover no other text, or else to the one that will be free first.
    /// </summary>
    void FindRoom(Node text, Vector2[] avtPlace, Vector2 vtShown, bool bWord)
    {
        m_listSeen.RemoveAll(seen => seen.End <= Time.Now);
        vtShown += text.Rect.Position;
        var vtPlace = avtPlace.MinBy(vt => m_listSeen.Where(seen => IsCovered(seen.Position - vtShown - vt)).Sum(seen => seen.End));
        text.Rect.Position += vtPlace;
        m_listSeen.Add((vtShown + vtPlace, Time.Now + c_flSeenTime));
        if (bWord)
            m_listSeen.Add((vtShown + vtPlace + new Vector2(0, c_flHeight), Time.Now + c_flSeenTime));

        bool IsCovered(Vector2 vtAway) =>
            Math.Abs(vtAway.X) < c_flWidth && vtAway.Y > -c_flHeight && vtAway.Y < (bWord ? 2 : 1) * c_flHeight;
    }

    /// <summary>A word shown with the damage, such as "critical", and the label for it.</summary>
    static (string Label, string Key)? GetWord(EnDamageTextType enDamageTextType, bool bMyHero) => enDamageTextType switch
    {
        EnDamageTextType.Blocked when bMyHero => ("Text/GuardText", "PUBLIC_DMG_GUARD"),
        EnDamageTextType.Critical => ("Text/CriticalText", "PUBLIC_DMG_CRITICAL"),
        EnDamageTextType.Penetration => ("Text/CriticalText", "PUBLIC_DMG_SMASH"),
        _ => null,
    };

    static Label Write(Node trText, string strLabel, string strText)
    {
        var label = trText.Get<Label>(strLabel);
        (label.Text, label.FontSize, label.Node.Active) = (strText, m_nFontSize, true);
        return label;
    }

    static void Play(Node trText, string strLabel, string strText) => Write(trText, strLabel, strText).Get<TextEffect>().Play();

    /// <summary>Nothing is gained if blows that are still to be shown have taken more than this gives.</summary>
    [Hears("EventHpPotionUse", "EventProofOfValorBuffBoxAcquire", "EventInfiniteWarBuffBoxAcquire")]
    void CreateHpUpText(int nHp)
    {
        if (nHp <= 0)
            return;
        var text = Create(m_goHp ??= Load("Hp"), "HpText", s_vtHpText);
        if (text == null)
            return;
        Play(text, "Hp", nHp.ToString());
        PlayToEnd(text, "Hp");
    }

    [Hears("EventExpAcuisitionText")]
    void CreateExpUpText(long lExp)
    {
        var text = Create(m_goExp ??= Load("Exp"), "ExpText", s_vtExpText);
        if (text == null)
            return;
        FindRoom(text, s_avtRows, default, false);
        Write(text, "Exp", Text("PUBLIC_DMG_EXP", lExp));
        PlayToEnd(text, "Exp");
    }

    /// <summary>Each animation clip lasts one second.</summary>
    static void PlayToEnd(Node trText, string strMotion)
    {
        var motion = trText.Get<Motion>(strMotion);
        motion.Play();
        trText.Destroy(after: motion.ClipCount);
    }
}
