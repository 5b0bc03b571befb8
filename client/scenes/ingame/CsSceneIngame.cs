using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

/// <summary>
/// The controller of a place. It places the player's hero, keeps track of all units in view, and passes server events on to the units
/// concerned. It sits on the place's root, which is named after the scene.
/// </summary>
public abstract partial class CsSceneIngame : CsScene, IIngameManagement
{
    protected readonly Dictionary<Guid, CsOtherPlayer> m_dicHeros = [];
    protected readonly Dictionary<int, CsNpc> m_dicNpcs = [];
    protected readonly Dictionary<long, CsCartObject> m_dicCart = [];
    protected readonly Dictionary<long, CsInteractionObject> m_dicInteractionObject = [];
    protected readonly Dictionary<int, Node> m_dicObstacle = [];
    protected readonly Dictionary<int, CsPortalArea> m_dicPortal = [];
    protected readonly Dictionary<long, CsMonster> m_dicMonsters = [];

    /// <summary>Ownership of monsters whose models are still loading.</summary>
    readonly Dictionary<long, SEBMonsterOwnershipChangeEventBody> m_dicMissingOwnership = [];
    readonly Dictionary<string, Template> m_dicMonsterResources = [];

    protected CsMyPlayer? m_csPlayer;
    protected SoundSource? m_audioSource;

    /// <summary>Whether the next placement of the hero completes the loading of a scene, as opposed to a move within this one.</summary>
    protected bool m_bChaegeScene = true;
    protected bool m_bApplicationQuit;

    /// <summary>A command to enter is waiting for its response.</summary>
    protected bool m_bWaitResponse;

    readonly List<CsOtherPlayer> m_listOtherPlayer = [];
    readonly Arrivals<Guid, CsOtherPlayer> m_heroArrivals = new();
    readonly Arrivals<long, CsMonster> m_monsterArrivals = new();
    readonly Arrivals<long, CsCartObject> m_cartArrivals = new();
    int m_nUserViewLimit;
    int m_nRemoveObjectCount;

    protected Wiring Wiring { get; }

    protected CsSceneIngame() => Wiring = new(this);

    protected static CsIngameData Ingame => CsIngameData.Instance;
    protected static CsGameData Data => CsGameData.Instance;
    protected static CsMyHeroInfo MyHero => CsGameData.Instance.MyHeroInfo!;
    protected static CsGameEventToUI ToUI => CsGameEventToUI.Instance;

    protected override void Created()
    {
        Log.Info("CsSceneIngame.Awake()");
        (Ingame.Scene, Ingame.IngameManagement) = (this, this);
        m_audioSource = Find<SoundSource>();
        if (Data.MyHeroInfo == null)
            return;
        SetOptionSetting();
        ChangeBGM();
        Run(StartGearReourcesAsync());
        Run(ObjectSoundAsyncLoad());
        GuiStyleSetting();
    }

    protected override void Started()
    {
        Log.Info("CsSceneIngame.Start()");
        Wiring.Connect(
            typeof(CsSceneIngame),
            CsMrvnSession.Instance,
            CsCostumeManager.Instance,
            CsArtifactManager.Instance,
            CsGuildManager.Instance,
            CsTitleManager.Instance, CsCreatureManager.Instance, CsFishingQuestManager.Instance, CsNationAllianceManager.Instance,
            CsJobChangeManager.Instance, CsGameEventToIngame.Instance);
        CsMrvnSession.Instance.AddDelegate<SEBMonsterHpRestoredEventBody>(ServerEventName.MonsterHpRestored, OnMonsterHpRestored);
        Run(HeroViewSetting());
    }

    protected override void Quitting() => m_bApplicationQuit = true;

    protected override void Destroyed()
    {
        Wiring.Cut();
        CsMrvnSession.Instance.DelDelegate<SEBMonsterHpRestoredEventBody>(ServerEventName.MonsterHpRestored, OnMonsterHpRestored);
        if (Ingame.Scene == this)
            (Ingame.Scene, Ingame.IngameManagement) = (null, null);
        if (m_bApplicationQuit)
            return;
        Log.Info("CsSceneIngame.OnDestroy()");
        StateEndOfInteraction(); // the hero is destroyed after the scene, and then couldn't reach it any more
        ForgetUnits();
        (m_csPlayer, m_audioSource) = (null, null);
    }

    // The units themselves are destroyed with the scene.
    void ForgetUnits()
    {
        m_dicHeros.Clear();
        m_dicNpcs.Clear();
        m_dicCart.Clear();
        m_dicInteractionObject.Clear();
        m_dicObstacle.Clear();
        m_dicPortal.Clear();
        m_dicMonsters.Clear();
        m_dicMonsterResources.Clear();
        m_dicMissingOwnership.Clear();
        m_listOtherPlayer.Clear();
        m_heroArrivals.Clear();
        m_monsterArrivals.Clear();
        m_cartArrivals.Clear();
    }

    /// <summary>Once per second, shows only the nearest heroes and the selected one.</summary>
    IEnumerator<Wait> HeroViewSetting()
    {
        yield return Wait.Until(() => m_csPlayer != null);
        while (true)
        {
            yield return Wait.Seconds(1);
            if (m_csPlayer != null && m_listOtherPlayer.Count > 0)
                ViewHeroes(m_csPlayer.Node.Position);
        }
    }

    void ViewHeroes(Vector3 vtMyHero)
    {
        var bLimited = m_nUserViewLimit != 0 && Ingame.OtherHeroView;
        if (bLimited)
            m_listOtherPlayer.Sort(
                (a, b) => Vector3.DistanceSquared(a.Node.Position, vtMyHero).CompareTo(Vector3.DistanceSquared(b.Node.Position, vtMyHero))
            );
        var nShown = bLimited ? m_nUserViewLimit : 0;
        foreach (var (n, hero) in m_listOtherPlayer.ToArray().Index())
            hero.ChangeViewHero(n < nShown || hero.Node == Ingame.TargetTransform);
        if (bLimited)
            RemoveObjectCheck();
    }
}
