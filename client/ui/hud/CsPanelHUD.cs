/*
 * Creates, fills and removes the plates of NPCs, monsters and carts. Each kind of unit has a
 * container node, and the unit's id as text is the key of its plate there. A create handler goes
 * through GetPlate, fills in the labels if the plate is new, and returns its Rect for the unit to
 * position. The delete handlers find the plate by the same key. InitializeUI has to run first,
 * because the handlers work on the containers that it looks up.
 */
using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

/// <summary>
/// Name plates above units: names, ranks, guilds and hit points. A unit requests its plate, keeps and positions it, and requests it again
/// when something on it has changed. The name of a plate is the id of its unit.
/// </summary>
public partial class CsPanelHUD : HudPanel
{
    /// <summary>
    /// Used for NPCs in a territory that isn't the own nation's.
    /// </summary>
    static readonly Color s_colorHostile = Color.Of(187, 32, 27);
    static readonly Color s_colorBoss = Color.Of(254, 148, 0);
    static readonly Color s_colorHalidom = Color.Of(35, 216, 128);

    /// <summary>The distance in metres at which plates have the size chosen by their units.</summary>
    const float c_flNaturalDistance = 14;

    /// <summary>Their scale while the camera is right beside them.</summary>
    const float c_flLargestScale = 1.5f;

    // Set by the template.
    Template m_goHeroHUD;
    Template m_goNpcHUD;
    Template m_goMonsterHUD;
    Template m_goCartHUD;

    /// <summary>
    /// The children of these containers are the plates. Ids only have to be unique within a
    /// container, so a cart and a monster may share one.
    /// </summary>
    Node m_trMyHero;
    Node m_trHero;
    Node m_trNpc;
    Node m_trMonster;
    Node m_trCart;

    protected override object[] Sources =>
    [
        ToUI, Hub, Dungeons, CsMrvnSession.Instance, MainQuests, CsTitleManager.Instance, CsQuestKinds.Instance,
        CsSecretLetterQuestManager.Instance, CsMysteryBoxQuestManager.Instance,
    ];

    /// <summary>
    /// The names must match the nodes of the template. The containers are kept from here on, so
    /// they must outlive their plates.
    /// </summary>
    protected override void InitializeUI()
    {
        (m_trMyHero, m_trHero, m_trNpc, m_trMonster, m_trCart) = (
            Get<Node>("MyHero"),
            Get<Node>("Hero"),
            Get<Node>("Npc"),
            Get<Node>("Monster"),
            Get<Node>("Cart")
        );
        (Get<Canvas>().NaturalDistance, Get<Canvas>().LargestScale) = (c_flNaturalDistance, c_flLargestScale);
    }

    /// <summary>The plate with this key, or a new one that the unit still has to position.</summary>
    static Node GetPlate(Node trContainer, string strKey, Template template, out bool bNew)
    {
        // When bNew is true, plate is null and the template makes the node under the same key, so
        // that the next request finds it. Callers use bNew to do the costly or one-time filling
        // once.
        bNew = !TryGet(trContainer, strKey, out var plate);
        return bNew ? template.Create(trContainer, strKey) : plate;
    }

    /// <summary>
    /// The result is false exactly when plate is null, so callers must check it before they use
    /// plate.
    /// </summary>
    static bool TryGet(Node trContainer, string strKey, out Node plate) => (plate = trContainer.Find(strKey)!) != null;

    /// <summary>
    /// An id without a plate is ignored, so a unit may be deleted that never had one.
    /// </summary>
    static void DeletePlate(Node trContainer, string strKey) => trContainer.Find(strKey)?.DestroyNow();

    static void SetText(Node trPlate, string strLabel, string? strText, Color? color = null)
    {
        // A null text empties the label, so names that weren't found can be passed straight in. A
        // null colour leaves the label's colour as it is.
        var label = GetLabel(trPlate, strLabel);
        label.Text = strText ?? "";
        if (color != null)
            label.Color = color;
    }

    // NPCs

    Rect OnEventCreateNpcHUD(int nNpcId)
    {
        var plate = GetPlate(m_trNpc, nNpcId.ToString(), m_goNpcHUD, out var bNew);
        if (bNew && Data.GetNpcInfo(nNpcId) is { } npc)
        {
            // The location parameter is compared with the own nation's id: at home the names are
            // white, elsewhere they are red. This is decided once, when the plate is created.
            var color = MyHero.InitEntranceLocationParam == OwnNationId ? UI.ColorWhite : s_colorHostile;
            SetText(plate, "TextName", npc.Name, color);
            SetText(plate, "TextNickname", npc.Nick, color);
        }
        // Outside the check for a new plate, because an NPC requests its plate again when its
        // quest state may have changed. The mark must then be updated though the names stay.
        QuestMarkQuestCheck(plate);
        return plate.Rect;
    }

    Rect OnEventCreateGuildNpcHUD(int nNpcId)
    {
        // The mark is checked on each request here too, while the name is only set the first time.
        var plate = CreatePlainNpcHUD(nNpcId, Data.GetGuildTerritoryNpc(nNpcId)?.Name);
        QuestMarkQuestCheck(plate);
        return plate.Rect;
    }

    Rect OnEventCreateNationWarNpcHUD(int nNpcId) => CreatePlainNpcHUD(nNpcId, Data.GetNationWarNpc(nNpcId)?.Name).Rect;

    /// <summary>
    /// For NPCs that have a name but no nickname. Hiding the nickname also keeps it out of the area
    /// that ShowName compares for overlaps.
    /// </summary>
    Node CreatePlainNpcHUD(int nNpcId, string? strName)
    {
        var plate = GetPlate(m_trNpc, nNpcId.ToString(), m_goNpcHUD, out var bNew);
        if (bNew)
        {
            SetText(plate, "TextName", strName);
            plate.Get("TextNickname").Active = false;
        }
        return plate;
    }

    Rect OnEventCreateUndergroundMazeNpcHUD(int nNpcId)
    {
        var plate = GetPlate(m_trNpc, nNpcId.ToString(), m_goNpcHUD, out var bNew);
        // Without a current maze floor, or with an id that the floor doesn't know, the chain gives
        // null and SetText leaves the name empty.
        if (bNew)
            SetText(plate, "TextName", Dungeons.UndergroundMazeFloor?.GetUndergroundMazeNpc(nNpcId)?.Name);
        return plate.Rect;
    }

    /// <summary>
    /// NPCs of the different kinds share one container and use their ids as keys, so one handler
    /// can delete them all.
    /// </summary>
    [Hears("EventDeleteNpcHUD", "EventDeleteGuildNpcHUD", "EventDeleteNationWarNpcHUD")]
    void DeleteNpcHUD(int nNpcId) => DeletePlate(m_trNpc, nNpcId.ToString());

    // Monsters

    [Hears("EventCreateMonsterHUD")]
    Rect CreateMonsterHUD(long lInstanceId, CsMonsterInfo csMonsterInfo, string? strHeroName, bool bExclusive, int nHp)
    {
        var plate = GetPlate(m_trMonster, lInstanceId.ToString(), m_goMonsterHUD, out var bNew);
        // An existing plate is returned untouched, and nHp is ignored. From then on the bar is
        // moved by hits, and setting it here could show a loss of health before the blow is seen.
        if (!bNew)
            return plate.Rect;
        SetHp(plate, nHp, MaxHpOf(lInstanceId, csMonsterInfo));
        // An exclusive monster shows its own name and the name of the hero it belongs to. Others
        // get no text lines, only the bar.
        if (bExclusive)
        {
            SetText(plate, "TextMonsterName", Text("PUBLIC_MON_EXC1", csMonsterInfo.Name));
            SetText(plate, "TextHeroName", Text("PUBLIC_MON_EXC2", strHeroName));
        }
        else
        {
            ShowLines(plate, bMonsterName: false, bHeroName: false);
            plate.Get<CsDungeonMonsterHUD>().Init(nHp);
        }
        return plate.Rect;
    }

    /// <summary>
    /// Answers the same event as CreateMonsterHUD but takes other parameters. No current hit points
    /// are passed, so the bar starts full.
    /// </summary>
    [Hears("EventCreateMonsterHUD")]
    Rect CreateDungeonMonsterHUD(
        EnDungeonPlay enDungeonPlay,
        long lInstanceId,
        CsMonsterInfo csMonsterInfo,
        bool bIsBossMonster,
        int nHalidomId
    )
    {
        var plate = GetPlate(m_trMonster, lInstanceId.ToString(), m_goMonsterHUD, out var bNew);
        if (!bNew)
            return plate.Rect;
        var nMaxHp = MaxHpOf(lInstanceId, csMonsterInfo);
        SetHp(plate, nMaxHp, nMaxHp);
        // Only these three dungeons choose their lines. In others the plate keeps the lines that
        // the template shows.
        switch (enDungeonPlay)
        {
            case EnDungeonPlay.FearAltar:
                // A boss needs one line for its name. Other monsters need both, because SetHalidom
                // puts the stars in the first and the name in the second.
                ShowLines(plate, true, !bIsBossMonster);
                if (bIsBossMonster)
                    SetText(plate, "TextMonsterName", csMonsterInfo.Name, s_colorBoss);
                else
                    SetHalidom(plate, csMonsterInfo, nHalidomId);
                break;
            case EnDungeonPlay.WisdomTemple:
                ShowLines(plate, bMonsterName: true, bHeroName: false);
                SetText(plate, "TextMonsterName", csMonsterInfo.Name);
                break;
            case EnDungeonPlay.Story:
                ShowLines(plate, bMonsterName: false, bHeroName: false);
                break;
        }
        return plate.Rect;
    }

    /// <summary>The level as stars, followed by the name.</summary>
    static void SetHalidom(Node trPlate, CsMonsterInfo csMonsterInfo, int nHalidomId)
    {
        var label = GetLabel(trPlate, "TextMonsterName");
        label.Color = s_colorHalidom;
        // A halidom of level 3 gives three stars in a row. Id 0 means that the monster has none,
        // and the label's text is then left alone.
        if (nHalidomId != 0 && Data.FearAltar?.GetFearAltarHalidom(nHalidomId) is { } halidom)
            label.Text = string.Concat(Enumerable.Repeat(Text("PUBLIC_STAR"), halidom.FearAltarHalidomLevel.HalidomLevel));
        SetText(trPlate, "TextHeroName", csMonsterInfo.Name, s_colorHalidom);
    }

    static void ShowLines(Node trPlate, bool bMonsterName, bool bHeroName) =>
        (trPlate.Get("TextMonsterName").Active, trPlate.Get("TextHeroName").Active) = (bMonsterName, bHeroName);

    /// <summary>In harder dungeons, monsters have more hit points than their kind.</summary>
    static int MaxHpOf(long lInstanceId, CsMonsterInfo csMonsterInfo) =>
        Data.ListMonsterObjectInfo.Find(info => info.GetInstanceId() == lInstanceId) is var monster && EngineObject.Exists(monster)
            ? monster.GetMaxHp()
            : csMonsterInfo.MaxHp;

    static void SetHp(Node trPlate, int nHp, int nMaxHp)
    {
        // The tuple assigns from left to right, so the maximum is in place before the value. Keep
        // this order, as a slider may limit its value to its range.
        var slider = trPlate.Get<Slider>("SliderMonsterHp");
        (slider.Max, slider.Value) = (nMaxHp, nHp);
    }

    /// <summary>A monster in view doesn't lose health before the player sees the blow, so it sets its bar itself.</summary>
    void OnEventEvtMonsterHit(SEBMonsterHitEventBody eventBody)
    {
        // Both conditions are needed: the monster has no object in view, but its plate still
        // exists. The value comes from the server's result and replaces the old one, so no damage
        // is added up here.
        if (Monster(eventBody.monsterInstanceId) == null
            && m_trMonster.Find(eventBody.monsterInstanceId.ToString()) is { } plate)
            plate.Get<Slider>("SliderMonsterHp").Value = eventBody.hitResult.hp;
    }

    /// <summary>
    /// Counts only objects of type CsMonster, whereas MaxHpOf accepts any listed object with the
    /// id. Null if there is none.
    /// </summary>
    static CsMonster? Monster(long lInstanceId) =>
        Data.ListMonsterObjectInfo.OfType<CsMonster>().FirstOrDefault(monster => monster.InstanceId == lInstanceId);

    void OnEventDeleteMonsterHUD(long lInstanceId) => DeletePlate(m_trMonster, lInstanceId.ToString());

    // Carts

    Rect OnEventCreateCartHUD(long lInstanceId)
    {
        var plate = GetPlate(m_trCart, lInstanceId.ToString(), m_goCartHUD, out var bNew);
        // The cart has to be in the list when its plate is first requested, because later requests
        // return the plate without setting the name.
        if (bNew && Data.ListCartObjectInfo.Find(info => info.GetInstanceId() == lInstanceId) is var cart && EngineObject.Exists(cart))
            SetText(plate, "TextCartName", GetCartName(cart.GetCartObject()));
        return plate.Rect;
    }

    void OnEventDeleteCartHUD(long lInstanceId) => DeletePlate(m_trCart, lInstanceId.ToString());

    // All plates

    [Hears("EventDeleteAllHUD")]
    void DestroyAllHUD()
    {
        // Goes exactly two levels down: the plates are destroyed, but the containers stay, since
        // the fields still refer to them.
        foreach (var container in Node.Children)
            foreach (var plate in container.Children)
                plate.Destroy();
    }

    /// <summary>The cutscene at the end of a dungeon shows the hero without his name.</summary>
    void OnEventClearDirectionFinish() => m_trMyHero.Active = false;

    /// <summary>Also after a reconnect, when no event reports that the dungeon was left.</summary>
    [Hears("EventDungeonLeft", "EventHeroLogin")]
    void OnLeftDungeon() => m_trMyHero.Active = true;

    [Hears("EventCompleted")]
    void OnEventMainQuestCompleted() => DisplayRank(MyHero.RankNo);
}
