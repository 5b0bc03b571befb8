namespace Mrvn;

// What people say who have no quest for the hero, and where they can lead: to their shop, to other places, into the war.
public partial class CsPanelQuest
{
    const int c_nMaxChoices = 3;
    const string c_strBlessing = "GUI/MainUI/PopupGuildBlessing";
    const string c_strHunting = "GUI/MainUI/PopupGuildHunting";
    const string c_strPantry = "GUI/PopupGuild/PopupGuildFoodWarehouse";
    const string c_strShop = "GUI/PopupNpcShop/PopupNpcShop";

    static CsGuildManager Guild => CsGuildManager.Instance;
    static CsNationWarManager War => CsNationWarManager.Instance;

    /// <summary>The player has gone to somebody.</summary>
    void OnEventArrivalNpcByTouch(int nNpcId)
    {
        if (Kinds.RoleOf(nNpcId).Kind != null)
            return;
        if (CsGuildManager.IsOnIsland)
        {
            if (Data.GuildTerritory.GetGuildTerritoryNpc(nNpcId) is { DialogueEnabled: true })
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

    /// <summary>The hero has gone there by itself, and knows what for.</summary>
    void OnEventArrivalNpcByAuto(int nNpcId, int nNationId)
    {
        // At home the envoy is somebody like others, who may have asked for a favour.
        if (nNationId != MyHero.InitEntranceLocationParam && Data.GetNpcInfo(nNpcId) is { NpcType: (int)EnNpcType.NationTransmission } envoy)
        {
            if (nNationId != 0)
                TravelToNation(nNpcId, nNationId);
            else
                UpdateNpcDialog(envoy);         // any neighbour will do: the player chooses
        }
        else if (IsHunter(nNpcId))
            Kinds.Get(EnQuestType.GuildHunting).Talk(nNpcId);
        else if (Kinds.RoleOf(nNpcId).Kind != null)
            Kinds.Talk(nNpcId);
    }

    static void TravelToNation(int nNpcId, int nNationId)
    {
        if (MyHero.Level >= Config.NationTransmissionRequiredHeroLevel)
            CsCommandEventManager.Instance.SendNationTransmission(nNpcId, nNationId);
        else
            Hub.OnEventAlert(Text("A44_TXT_03001", Config.NationTransmissionRequiredHeroLevel));
    }

    // People of the continents

    void UpdateNpcDialog(CsNpcInfo npc)
    {
        switch ((EnNpcType)npc.NpcType)
        {
            case EnNpcType.Normal when MainQuests.IsTellerOfEnd(npc.NpcId): Say(npc.NpcId, npc.Name, WordsOf(npc), new CsNpcChoice(Text("STORY_END_AGAIN"), HearEnd)); break;
            case EnNpcType.Normal: Say(npc.NpcId, npc.Name, WordsOf(npc)); break;
            case EnNpcType.ContinentTransmission when MyHero.InitEntranceLocationParam == MyHero.Nation?.NationId: OfferJourneys(npc); break;
            case EnNpcType.NationTransmission: CsPopupNationTransmission.Open(npc, this); break;
        }
    }

    /// <summary>
    /// People talk of what the hero has done last, as far as they know of it: NPC_TALK_31_25 is what somebody says from quest 25 on, FAVOUR_TALK_59_31 what she says
    /// once favour 59 is done. What belongs to a higher level is later.
    /// </summary>
    static string WordsOf(CsNpcInfo npc)
    {
        var story = Data.MainQuestList.Where(quest => quest.GetMainQuestNo() < MainQuests.MainQuest?.MainQuestNo).Select(quest => (Level: quest.RequiredHeroLevel, Key: $"NPC_TALK_{npc.NpcId}_{quest.GetMainQuestNo()}"));
        var favours = Data.SubQuestList.Where(favour => CsSubQuestManager.Instance.IsThanked(favour.QuestId)).Select(favour => (Level: LevelOf(favour), Key: $"FAVOUR_TALK_{favour.QuestId}_{npc.NpcId}"));
        return story.Concat(favours).OrderBy(told => told.Level).Select(told => (told.Key, Words: Text(told.Key))).LastOrDefault(told => told.Words != told.Key).Words ?? npc.Dialogue;
    }

    static int LevelOf(CsSubQuest favour) => favour.RequiredConditionType != CsSubQuestManager.ByStory ? favour.RequiredConditionValue
        : Data.GetMainQuest(favour.RequiredConditionValue)?.RequiredHeroLevel ?? 0;

    static bool HearEnd()
    {
        MainQuests.TellEnd();
        return true;
    }

    static void Say(int nNpcId, string? strName, string? strWords, params IReadOnlyList<CsNpcChoice> choices) =>
        Hub.OnEventNpcTalk(new(nNpcId, strName ?? "", strWords ?? "", choices));

    /// <summary>The farthest goes first.</summary>
    static void OfferJourneys(CsNpcInfo npc) =>
        Say(npc.NpcId, npc.Nick, WordsOf(npc), [.. npc.ContinentTransmissionExitList.AsEnumerable().Reverse().Take(c_nMaxChoices).Select(exit => new CsNpcChoice(exit.Name, () => OnClickContinentTransmission(exit)))]);

    static bool OnClickContinentTransmission(CsContinentTransmissionExit exit)
    {
        if (MyHero.Level < exit.Continent.RequiredHeroLevel)
        {
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A42_TXT_00001", exit.Continent.RequiredHeroLevel));
            return false;
        }
        CsCommandEventManager.Instance.SendContinentTransmission(exit.NpcId, exit.ExitNo);
        return true;
    }

    void OpenShop(CsNpcInfo npc)
    {
        var shop = Popup.Open<CsPopupNpcShop>(c_strShop);
        if (shop != null)
            shop.DisplayPopupNpcShop(npc.NpcId);
        else
            Say(npc.NpcId, npc.Name, npc.Dialogue);
    }

    /// <summary>Whoever knows where the fish bite. With bait on the hook there is nothing to talk about.</summary>
    void OnEventArrivalNpcDialog()
    {
        if (CsFishingQuestManager.Instance is { BaitItemId: 0 } or { FinshingBoxNo: 0 } && Data.FishingQuest?.NpcInfo is { } npc)
            Say(npc.NpcId, npc.Nick, npc.Dialogue);
    }

    // People of the guild

    void OnEventFishingDialog(int nNpcId)
    {
        if (Data.GuildTerritory?.GetGuildTerritoryNpc(nNpcId) is not { } npc)
            return;
        if (nNpcId == Config.GuildBlessingGuildTerritoryNpcId && Guild.MayBless && CsUIData.HasPage(c_strBlessing))
            Say(npc.NpcId, npc.Name, npc.Dialogue, new CsNpcChoice(Text("A131_TXT_00004"), () => Popup.Open<CsPopupGuildBlessing>(c_strBlessing) != null));
        else if (Data.GuildFoodWarehouse is { } pantry && nNpcId == pantry.GuildTerritoryNpc?.NpcId)
            Say(npc.NpcId, npc.Name, npc.Dialogue, new CsNpcChoice(pantry.Name, () => Popup.Open<CsPopupGuildFoodWarehouse>(c_strPantry) != null));
        else
            UpdateGuildTerritoryNpcDialog(npc);
    }

    static void UpdateGuildTerritoryNpcDialog(CsGuildTerritoryNpc npc) => Say(npc.NpcId, npc.Name, npc.Dialogue);

    /// <summary>Who takes the guild's trophies. To strangers he is somebody like others.</summary>
    static bool IsHunter(int nNpcId) => nNpcId != 0 && Data.GuildHuntingQuest?.QuestNpcId == nNpcId && Guild.Guild != null;

    /// <summary>After a hunt the trophy can be handed in at once.</summary>
    [Hears("EventStartGuildHuntingDialog", "EventGuildHuntingQuestComplete")]
    void OpenLodge() => Popup.Open<CsPopupGuildHunting>(c_strHunting);

    // The war, and the maze under the ground

    void OnEventNationWarNpcDialog()
    {
        if (Data.NationWar?.NationWarNpcList.FirstOrDefault() is { NationWarTransmissionExitList.Count: <= c_nMaxChoices } npc)
            Say(npc.NpcId, npc.Name, npc.Dialogue, [.. npc.NationWarTransmissionExitList.Select(exit => new CsNpcChoice(exit.Name, () => OnClickNationWarTransmission(npc.NpcId, exit.ExitNo)))]);
    }

    static bool OnClickNationWarTransmission(int nNpcId, int nExitNo)
    {
        if (War.AppearNpc)
            War.SendNationWarNpcTransmission(nNpcId, nExitNo);
        else
            Hub.OnEventToastMessage(EnToastType.Error, Text("A70_TXT_04023"));
        return War.AppearNpc;
    }

    /// <summary>The deepest floor goes first.</summary>
    void OnEventUndergroundMazeTransmissionNpcDialog(int nNpcId)
    {
        if (Dungeons.UndergroundMazeFloor?.GetUndergroundMazeNpc(nNpcId) is { UndergroundMazeNpcTransmissionEntryList.Count: 2 or 3 } npc)
            Say(nNpcId, npc.Name, npc.Dialogue, [.. npc.UndergroundMazeNpcTransmissionEntryList.AsEnumerable().Reverse()
                .Select(entry => new CsNpcChoice(Text("A43_BTN_00007", entry.Floor), () => Dungeons.SendUndergroundMazeTransmission(entry.NpcId, entry.Floor)))]);
    }
}
