namespace Mrvn;

// NPCs without a quest for the hero: what they say, and what they offer, such as a shop, travel or the war.
public partial class CsPanelQuest
{
    const int c_nMaxChoices = 3;
    const string c_strBlessing = "GUI/MainUI/PopupGuildBlessing";
    const string c_strHunting = "GUI/MainUI/PopupGuildHunting";
    const string c_strPantry = "GUI/PopupGuild/PopupGuildFoodWarehouse";
    const string c_strShop = "GUI/PopupNpcShop/PopupNpcShop";

    static CsGuildManager Guild => CsGuildManager.Instance;
    static CsNationWarManager War => CsNationWarManager.Instance;

    /// <summary>The player has walked up to an NPC.</summary>
    void OnEventArrivalNpcByTouch(int nNpcId)
    {
        if (Kinds.RoleOf(nNpcId).Kind != null)
            return;
        if (CsGuildManager.IsOnIsland)
        {
            if (Data.GuildTerritory.GetGuildTerritoryNpc(nNpcId) is { DialogueEnabled: true } || IsInCharge(nNpcId))
                Guild.FishingDialog(nNpcId);
        }
        else if (IsHunter(nNpcId))
            Guild.GuildHuntingNpcDialog();
        else if (Data.GetContinentByLocationId(MyHero.LocationId) != null && Data.GetNpcInfo(nNpcId) is { } npc)
        {
            if (Data.NpcShopList.Exists(shop => shop.NpcId == nNpcId))
                OpenShop(npc);
            else
                UpdateNpcDialog(npc);
        }
    }

    /// <summary>The hero has walked to an NPC automatically, for a known reason.</summary>
    void OnEventArrivalNpcByAuto(int nNpcId, int nNationId)
    {
        // In the hero's own nation the envoy is an ordinary NPC who may have a quest.
        if (
            nNationId != MyHero.InitEntranceLocationParam
            && Data.GetNpcInfo(nNpcId) is { NpcType: (int)EnNpcType.NationTransmission } envoy
        )
        {
            if (nNationId != 0)
                TravelToNation(nNpcId, nNationId);
            else
                UpdateNpcDialog(envoy); // no particular nation: let the player choose
        }
        else if (IsHunter(nNpcId))
            Kinds.Get(EnQuestType.GuildHunting).Talk(nNpcId);
        else if (Kinds.RoleOf(nNpcId).Kind != null)
            Kinds.Talk(nNpcId);
    }

    /// <summary>The hero asks only once on the way, so this must not be dropped.</summary>
    static void TravelToNation(int nNpcId, int nNationId)
    {
        if (MyHero.Level >= Config.NationTransmissionRequiredHeroLevel)
            CsCommandEventManager.Instance.WhenFree(() => CsCommandEventManager.Instance.SendNationTransmission(nNpcId, nNationId));
        else
            Hub.OnEventAlert(Text("A44_TXT_03001", Config.NationTransmissionRequiredHeroLevel));
    }

    // NPCs of the continents

    void UpdateNpcDialog(CsNpcInfo npc)
    {
        switch ((EnNpcType)npc.NpcType)
        {
            case EnNpcType.Normal: Say(npc.NpcId, npc.Name, npc.Dialogue); break;
            case EnNpcType.ContinentTransmission
                when MyHero.InitEntranceLocationParam == MyHero.Nation?.NationId
                    && npc.ContinentTransmissionExitList.Count is > 0 and <= c_nMaxChoices:
                OfferJourneys(npc);
                break;
            case EnNpcType.NationTransmission: CsPopupNationTransmission.Open(npc); break;
        }
    }

    static void Say(int nNpcId, string? strName, string? strWords, params IReadOnlyList<CsNpcChoice> choices) =>
        Hub.OnEventNpcTalk(new(nNpcId, strName ?? "", strWords ?? "", choices));

    /// <summary>The farthest destination comes first.</summary>
    static void OfferJourneys(CsNpcInfo npc) =>
        Say(
            npc.NpcId,
            npc.Nick,
            npc.Dialogue,
            [
                .. npc
                    .ContinentTransmissionExitList.AsEnumerable()
                    .Reverse()
                    .Select(exit => new CsNpcChoice(exit.Name, () => OnClickContinentTransmission(exit))),
            ]
        );

    static bool OnClickContinentTransmission(CsContinentTransmissionExit exit)
    {
        if (MyHero.Level < exit.Continent.RequiredHeroLevel)
        {
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A42_TXT_00001", exit.Continent.RequiredHeroLevel));
            return false;
        }
        return CsCommandEventManager.Instance.SendContinentTransmission(exit.NpcId, exit.ExitNo);
    }

    void OpenShop(CsNpcInfo npc)
    {
        var shop = Popup.Open<CsPopupNpcShop>(c_strShop, Popup.Here);
        if (shop != null)
            shop.DisplayPopupNpcShop(npc.NpcId);
        else
            Say(npc.NpcId, npc.Name, npc.Dialogue);
    }

    /// <summary>The fishing expert, known by his trade. If the hero already has bait in use, there is nothing to discuss.</summary>
    void OnEventArrivalNpcDialog()
    {
        if (CsFishingQuestManager.Instance is { BaitItemId: 0 } or { FinshingBoxNo: 0 } && Data.FishingQuest?.NpcInfo is { } npc)
            Say(npc.NpcId, npc.Nick, npc.Dialogue);
    }

    // NPCs of the guild

    /// <summary>Islanders in charge of something always answer. For the others, the game data decides.</summary>
    static bool IsInCharge(int nNpcId) => Kinds.All.Exists(kind => (kind as CsQuestKindGuildIsland)?.Islander?.NpcId == nNpcId);

    void OnEventFishingDialog(int nNpcId)
    {
        if (Data.GuildTerritory?.GetGuildTerritoryNpc(nNpcId) is not { } npc)
            return;
        if (nNpcId == Config.GuildBlessingGuildTerritoryNpcId && Guild.MayBless && CsUIData.HasPage(c_strBlessing))
            Say(
                npc.NpcId,
                npc.Name,
                npc.Dialogue,
                new CsNpcChoice(Text("A131_TXT_00004"), () => Popup.Open<CsPopupGuildBlessing>(c_strBlessing, Popup.Here) != null)
            );
        else if (Data.GuildFoodWarehouse is { } pantry && nNpcId == pantry.GuildTerritoryNpc?.NpcId)
            Say(
                npc.NpcId,
                npc.Name,
                npc.Dialogue,
                new CsNpcChoice(pantry.Name, () => Popup.Open<CsPopupGuildFoodWarehouse>(c_strPantry, Popup.Here) != null)
            );
        else
            UpdateGuildTerritoryNpcDialog(npc);
    }

    static void UpdateGuildTerritoryNpcDialog(CsGuildTerritoryNpc npc) => Say(npc.NpcId, npc.Name, npc.Dialogue);

    /// <summary>The NPC who takes the guild's hunting trophies. For heroes without a guild he is an ordinary NPC.</summary>
    static bool IsHunter(int nNpcId) => nNpcId != 0 && Data.GuildHuntingQuest?.QuestNpcId == nNpcId && Guild.Guild != null;

    [Hears("EventStartGuildHuntingDialog")]
    void OpenLodge() => Popup.Open<CsPopupGuildHunting>(c_strHunting, Popup.Here);

    /// <summary>The trophy can be donated right away, unless the player has gone on to something else.</summary>
    void OnEventGuildHuntingQuestComplete()
    {
        if (CsSceneMainUI.IsRoadInView)
            OpenLodge();
    }

    // The war, and the underground maze

    void OnEventNationWarNpcDialog()
    {
        if (Data.NationWar?.NationWarNpcList.FirstOrDefault() is { NationWarTransmissionExitList.Count: <= c_nMaxChoices } npc)
            Say(
                npc.NpcId,
                npc.Name,
                npc.Dialogue,
                [
                    .. npc.NationWarTransmissionExitList.Select(exit => new CsNpcChoice(exit.Name, () =>
                        OnClickNationWarTransmission(npc.NpcId, exit.ExitNo)
                    )),
                ]
            );
    }

    static bool OnClickNationWarTransmission(int nNpcId, int nExitNo)
    {
        if (War.AppearNpc)
            return War.SendNationWarNpcTransmission(nNpcId, nExitNo);
        Hub.OnEventToastMessage(EnToastType.Error, Text("A70_TXT_04023"));
        return false;
    }

    /// <summary>The deepest floor comes first.</summary>
    void OnEventUndergroundMazeTransmissionNpcDialog(int nNpcId)
    {
        if (Dungeons.UndergroundMazeFloor?.GetUndergroundMazeNpc(nNpcId) is { UndergroundMazeNpcTransmissionEntryList.Count: 2 or 3 } npc)
            Say(nNpcId, npc.Name, npc.Dialogue, [.. npc.UndergroundMazeNpcTransmissionEntryList.AsEnumerable().Reverse()
                .Select(entry => new CsNpcChoice(Text("A43_BTN_00007", entry.Floor), () =>
                    Dungeons.SendUndergroundMazeTransmission(entry.NpcId, entry.Floor)
                )),
        ]
    );
    }
}
