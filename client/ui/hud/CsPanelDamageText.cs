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

    static readonly Vector2[] s_avtFan = [default, new(54, -10), new(-54, -10), new(96, -30), new(-96, -30)];
    const float c_flFanTime = 0.6f, c_flFanReach = 40;

    /// <summary>Where numbers appeared a moment ago, and how many.</summary>
    readonly List<(Vector2 Position, int Count, float End)> m_listFan = [];

    const int c_nRows = 5;
    const float c_flRowHeight = 30, c_flColumnTime = 1.2f;

    /// <summary>The next free row for hits on the player's hero and for gained experience, and when all of them are free again.</summary>
    (int Row, float End) m_column, m_columnExp;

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
        text.Rect.Position += bMyHero ? NextRow(ref m_column, word != null) : FanOut(text.Rect.Position);
        var bBig = enDamageTextType == EnDamageTextType.Critical && !bMyHero;
        Play(text, bBig ? "Damage/CriticalDamage" : "Damage/BasicDamage", nDamage.ToString("#,##0"));
        if (word is var (strLabel, strKey))
            Play(text, strLabel, Text(strKey));
        text.Get<Motion>("Damage").Play();
        text.Destroy(after: c_flDamageTime);
    }

    /// <summary>
    /// Numbers in the same place form a column, so that they neither cover each other nor the fight. A word is above its number.
    /// </summary>
    static Vector2 NextRow(ref (int Row, float End) column, bool bWord)
    {
        var nRow = column.End <= Time.Now || column.Row >= c_nRows ? 0 : column.Row + (bWord ? 1 : 0);
        column = (nRow + 1, Time.Now + c_flColumnTime);
        return new(0, -nRow * c_flRowHeight);
    }

    /// <summary>Numbers that appear over the same unit in quick succession are spread out side by side.</summary>
    Vector2 FanOut(Vector2 vtPosition)
    {
        m_listFan.RemoveAll(fan => fan.End <= Time.Now);
        var nCount = m_listFan.Find(fan => IsNear(fan.Position)).Count;
        m_listFan.RemoveAll(fan => IsNear(fan.Position));
        m_listFan.Add((vtPosition, nCount + 1, Time.Now + c_flFanTime));
        return s_avtFan[nCount % s_avtFan.Length];

        bool IsNear(Vector2 vtOther) => Vector2.Distance(vtOther, vtPosition) < c_flFanReach;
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

    [Hears("EventHpPotionUse")]
    void CreateHpUpText(int nHp)
    {
        var text = Create(m_goHp ??= Load("Hp"), "HpText", s_vtHpText);
        if (text == null)
            return;
        Play(text, "Hp", nHp.ToString());
        PlayToEnd(text, "Hp");
    }

    [Hears("EventProofOfValorBuffBoxAcquire", "EventInfiniteWarBuffBoxAcquire")]
    void OnBuffBoxAcquired(int nRecoveryHp)
    {
        if (nRecoveryHp > 0)
            CreateHpUpText(nRecoveryHp);
    }

    /// <summary>Nothing is gained at the maximum level.</summary>
    [Hears("EventExpAcuisitionText")]
    void CreateExpUpText(long lExp)
    {
        if (lExp <= 0)
            return;
        var text = Create(m_goExp ??= Load("Exp"), "ExpText", s_vtExpText);
        if (text == null)
            return;
        text.Rect.Position += NextRow(ref m_columnExp, false);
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
