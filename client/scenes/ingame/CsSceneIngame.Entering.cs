/*
 * Sends the commands that bring the hero into a place and builds hero and surroundings from the
 * answer. Control passes from a Send method to a response handler, here or in a derived scene,
 * then to SetEnter and SetMyHero, and to CreatObject only if the hero could be made. Failures go
 * to the UI through EnterSafetyArea or RefuseEntering. m_bWaitResponse holds back overlapping
 * requests, and m_bChaegeScene records that this scene has already placed a hero once.
 */
using System.Globalization;
using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

// Placing the player's hero in the scene.
public abstract partial class CsSceneIngame
{
    /// <summary>
    /// The one return code that leads to the safety area instead of a refusal.
    /// </summary>
    protected const int c_nNationWar = 101;

    /// <summary>
    /// Sends nothing while an entry is pending, but doesn't set m_bWaitResponse itself, so it won't
    /// hold back a later SendEnter.
    /// </summary>
    protected void SendHeroInitEnterCommand()
    {
        Log.Info($"SendHeroInitEnterCommand   m_bWaitResponse = {m_bWaitResponse}");
        if (!m_bWaitResponse)
            CsMrvnSession.Instance.Send(ClientCommandName.HeroInitEnter, new HeroInitEnterCommandBody());
    }

    protected void SendPrevContinentEnterCommand() => SendEnter(ClientCommandName.PrevContinentEnter, new PrevContinentEnterCommandBody());

    /// <summary>Sends a command to enter this place, unless one is already pending or the hero is about to travel on.</summary>
    protected void SendEnter(ClientCommandName enName, CommandBody body)
    {
        // Logged before the test, so a line here doesn't prove that the command was sent.
        Log.Info($"Send{enName}Command   m_bWaitResponse = {m_bWaitResponse}");
        if (m_bWaitResponse || CsSceneMainUI.IsNextPlaceWanted)
            return;
        // Set before sending, so that a second call made before the answer returns early.
        m_bWaitResponse = true;
        CsMrvnSession.Instance.Send(enName, body);
    }

    protected virtual void OnEventResHeroInitEnter(int nReturnCode, HeroInitEnterResponseBody csRes)
    {
        Log.Info($"OnEventHeroInitEnter         nReturnCode = {nReturnCode}");
        // Must come before the general test, since 101 is also different from 0.
        if (nReturnCode == c_nNationWar)
            EnterSafetyArea();
        else if (nReturnCode != 0)
            RefuseEntering(nReturnCode);
        else
        {
            SetMyHeroLocation(MyHero.InitEntranceLocationId);
            SetEnter(
                csRes.position,
                csRes.rotationY,
                csRes.placeInstanceId,
                csRes.heroes,
                csRes.monsterInsts,
                csRes.continentObjectInsts,
                csRes.cartInsts,
                true
            );
        }
    }

    protected static void EnterSafetyArea()
    {
        // Set before the event is raised, so that its listeners already see the new enter type.
        MyHero.MyHeroEnterType = EnMyHeroEnterType.SaftyAreaEnter;
        ToUI.OnEventContinentSaftySceneLoad();
    }

    /// <summary>The server has no place for the hero. Tell the player, or the loading screen would stay forever.</summary>
    protected static void RefuseEntering(int nReturnCode)
    {
        // SetMyHero passes -1 when the model fails, so the number isn't necessarily a server code.
        Log.Error($"The hero may not enter: {nReturnCode}");
        ToUI.OnEventEnterRefused(string.Format(CsConfiguration.Instance.GetString("PUBLIC_ERROR_00101"), nReturnCode));
    }

    /// <summary>
    /// 0 stands for an unknown location: the continent whose SceneName matches the running scene
    /// supplies the id, and without a match the hero keeps the present one. If the scene belongs to
    /// location 12, then 0 becomes 12.
    /// </summary>
    protected void SetMyHeroLocation(int nLocationId)
    {
        if (nLocationId == 0)
            nLocationId = Data.ContinentList.Find(continent => continent.SceneName == Node.Scene?.Name)?.LocationId ?? MyHero.LocationId;
        MyHero.LocationId = nLocationId;
    }

    /// <summary>
    /// For places whose answer carries no nation or location; the caller sets the location
    /// beforehand. The lists may be null.
    /// </summary>
    protected void SetEnter(
        PDVector3 pDVector3,
        float flRotationY,
        Guid guidPlaceInstanceId,
        PDHero[]? pDHero,
        PDMonsterInstance[]? pDMonsterInstance,
        PDContinentObjectInstance[]? pDContinentObjectInstance, PDCartInstance[]? pDCartInstance, bool bFirst)
    {
        var vtPos = CsMrvnSession.Translate(pDVector3);
        Log.Info(
            string.Create(
                CultureInfo.InvariantCulture,
                $"SetEnter()     {MyHero.Name} , {vtPos} , {pDCartInstance?.Length ?? 0} , {bFirst}"
            )
        );
        // On false the player has already been told, and nothing is created around a hero that
        // doesn't exist.
        if (SetMyHero(pDVector3, flRotationY, guidPlaceInstanceId, bFirst))
            CreatObject(vtPos, pDHero, pDMonsterInstance, pDContinentObjectInstance, pDCartInstance);
    }

    protected void SetEnter(PDContinentEntranceInfo info, bool bFirst)
    {
        Log.Info($"SetEnter()    {MyHero.Name} , {info.nationId} , {info.continentId}");
        // CsQuestKinds compares this with the hero's own nation to decide whether NPCs have roles
        // and marks, so it must follow each change of continent.
        MyHero.InitEntranceLocationParam = info.nationId;
        SetMyHeroLocation(info.continentId);
        if (SetMyHero(info.position, info.rotationY, info.placeInstanceId, bFirst))
            CreatObject(CsMrvnSession.Translate(info.position), info.heroes, info.monsters, info.objectInsts, info.cartInsts);
    }

    protected bool SetMyHero(PDVector3 pDVector3, float flRotationY, Guid guidPlaceInstanceId, bool bFirst)
    {
        _ = CsRes.ReclaimUnusedAssets("SetMyHero");
        var trPlayer = Node.Get("Player");
        // Has to precede Create, because it destroys every child of the node that the new hero is
        // put under.
        ClearPlayers(trPlayer);
        var vtPos = CsMrvnSession.Translate(pDVector3);
        var strModel = "Prefab/Player/My/" + JobName(MyHero.Job);
        var trHero = Ingame.LoadAsset<Template>(strModel)?.Create(trPlayer, at: vtPos);
        // Covers both a model that can't be loaded and one that has no CsMyPlayer in it.
        if (trHero == null || trHero.Find<CsMyPlayer>() is not { } player)
        {
            Log.Error($"{strModel} contains no hero");
            RefuseEntering(-1);
            return false;
        }
        trHero.Angles = new(0, flRotationY, 0);
        (Data.MyHeroTransform, m_csPlayer) = (trHero, player);
        TurnCamera(flRotationY, bFirst);
        // Settles CartInstance before the player is initialised: it is either moved to the new
        // place or dropped.
        TakeCartAlong(pDVector3, flRotationY);
        player.Init(vtPos, flRotationY, guidPlaceInstanceId, bFirst && !MyHero.IsCreateEnter);
        // The old value of the flag is handed over at the call, so the first hero in this scene
        // reports false and later ones true. Setting the flag first would make it true each time.
        Run(SceneLoadComplete(m_bChaegeScene));
        m_bChaegeScene = true;
        return true;
    }

    // Destroyed immediately: the old hero has the same id as the new one, so its cleanup must not run later. Carts are here too.
    void ClearPlayers(Node trPlayer)
    {
        // Carts go first and the reference is cleared before the nodes are destroyed, so that
        // nothing reaches the old hero through m_csPlayer.
        ClearCartObject();
        m_csPlayer = null;
        foreach (var child in trPlayer.Children)
            child.DestroyNow();
    }

    /// <summary>
    /// A job with a parent uses the parent's model: ParentJobId 2 and JobId 7 give the name of 2,
    /// while ParentJobId 0 gives that of 7.
    /// </summary>
    protected static string JobName(CsJob csJob) => ((EnJob)(csJob.ParentJobId != 0 ? csJob.ParentJobId : csJob.JobId)).ToString();

    // Turns the camera to where the hero is looking, except on the first entrance, which has a camera movement of its own.
    static void TurnCamera(float flRotationY, bool bFirst)
    {
        // The rotation comes in degrees and the camera takes radians, so 90 becomes about 1.57.
        if (!MyHero.IsCreateEnter && !bFirst && Ingame.InGameCamera != null)
            Ingame.InGameCamera.RightAndLeft = flRotationY * MathF.PI / 180;
    }

    void TakeCartAlong(PDVector3 pDVector3, float flRotationY)
    {
        // The riding flag and the cart are cleared together, so the hero never counts as riding a
        // cart that is gone.
        if (MyHero.CartInstance is not { } cart || IsRunOver(cart))
        {
            (CsCartManager.Instance.IsMyHeroRidingCart, MyHero.CartInstance) = (false, null);
            return;
        }
        (cart.position, cart.rotationY) = (pDVector3, flRotationY);
        // The cart was given the hero's new position and rotation just before, so it appears at
        // the arrival point, not where it was left.
        Run(CreateCart(cart));
    }

    /// <summary>The time may run out in the gate or while the cart loads, when nobody can take the hero off it.</summary>
    static bool IsRunOver(PDCartInstance cart) => (EnCartQuestType)cart.type switch
    {
        EnCartQuestType.SupplySupport => CsSupplySupportQuestManager.Instance.QuestState == EnSupplySupportState.None,
        EnCartQuestType.GuildSupplySupport => CsGuildManager.Instance.GuildSupplySupportQuestPlay == null,
        _ => false,
    };

    /// <summary>
    /// Runs beside the game: the UI hears of the finished load about one second after the hero is
    /// placed, and ActiveScene turns true about a second later.
    /// </summary>
    IEnumerator<Wait> SceneLoadComplete(bool bChaegeScene)
    {
        yield return Wait.Frame;
        Log.Info($"SceneLoadComplete()        IsCreateEnter = {MyHero.IsCreateEnter} // bChaegeScene = {bChaegeScene}");
        yield return Wait.Seconds(1);
        ToUI.OnEventSceneLoadComplete(bChaegeScene);
        yield return Wait.Seconds(1);
        Ingame.ActiveScene = true;
    }
}
