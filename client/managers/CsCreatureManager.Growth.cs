/*
 * Sends the commands that develop a creature and applies the server's answers to it. Most commands
 * go through Send, which has the creature's id stored in m_guidInstanceId; the handler then looks
 * the creature up by that id, so the response is applied to the creature of the last command. A
 * handler usually writes the creature's new values, merges the changed inventory slots, applies
 * the hero's HP and raises its event at the end. The checks in the last part only read state, and
 * tell whether feeding, variation, switching or injecting is possible with what the hero has.
 */
using ClientCommon;

namespace Mrvn;

// Feeding, essence, runes, and what two creatures can do together.
public partial class CsCreatureManager
{
    /// <summary>
    /// Names the food by item id, not by slot. The response reports which slots changed.
    /// </summary>
    public void SendCreatureRear(Guid guidInstanceId, int nItemId) =>
        Send(guidInstanceId, new CreatureRearCommandBody { instanceId = guidInstanceId, itemId = nItemId });
    public void SendCreatureInject(Guid guidInstanceId) =>
        Send(guidInstanceId, new CreatureInjectCommandBody { instanceId = guidInstanceId });
    public void SendCreatureInjectionRetrieval(Guid guidInstanceId) =>
        Send(guidInstanceId, new CreatureInjectionRetrievalCommandBody { instanceId = guidInstanceId });
    public void SendCreatureVary(Guid guidInstanceId) => Send(guidInstanceId, new CreatureVaryCommandBody { instanceId = guidInstanceId });
    /// <summary>
    /// Returns the result of Command, so the caller can tell whether the command was taken.
    /// </summary>
    public bool SendCreatureAdditionalAttrSwitch(Guid guidInstanceId) =>
        Send(guidInstanceId, new CreatureAdditionalAttrSwitchCommandBody { instanceId = guidInstanceId });
    public void SendCreatureSkillSlotOpen(Guid guidInstanceId) =>
        Send(guidInstanceId, new CreatureSkillSlotOpenCommandBody { instanceId = guidInstanceId });

    /// <summary>
    /// Calls Command directly instead of Send, because two ids must be stored: the main creature,
    /// which is kept, and the material, which is used up.
    /// </summary>
    public void SendCreatureCompose(Guid guidMainInstanceId, Guid guidMaterialInstanceId, int[] anProtectedIndices) => Command(
        new CreatureComposeCommandBody
        {
            mainInstanceId = guidMainInstanceId,
            materialInstanceId = guidMaterialInstanceId,
            protectedIndices = anProtectedIndices,
        },
        () => (m_guidInstanceId, m_guidMaterialInstanceId) = (guidMainInstanceId, guidMaterialInstanceId)
    );

    void OnEventResCreatureRear(int nReturnCode, CreatureRearResponseBody responseBody)
    {
        // The lookup runs only after Succeeded has accepted the code. If the creature is no longer
        // in the list, the handler ends without changing anything or raising its event. The
        // handlers below follow the same pattern.
        if (!Succeeded(nReturnCode, "A145_ERROR_005", 2) || GetHeroCreature(m_guidInstanceId) is not { } creature)
            return;
        (creature.Level, creature.Exp) = (responseBody.creatureLevel, responseBody.creatureExp);
        MergeSlots(responseBody.changedInventorySlots);
        // The hero's HP comes with the response, because developing a creature can change the
        // hero's own strength.
        ApplyStrength(responseBody.maxHP, responseBody.hp);
        EventCreatureRear?.Invoke();
    }

    void OnEventResCreatureInject(int nReturnCode, CreatureInjectResponseBody responseBody)
    {
        const int silent = 103;
        // The order of the conditions matters: code 103 ends the handler before Succeeded gets to
        // see it, so it is not treated like the other failures.
        if (nReturnCode == silent || !Succeeded(nReturnCode, "A145_ERROR_007", 2) || GetHeroCreature(m_guidInstanceId) is not { } creature)
            return;
        // Must be read before the assignment below. Going from level 4 to 5 makes the event pass
        // true for a level gained; staying at 4 with more experience passes false.
        var nOldLevel = creature.InjectionLevel;
        (creature.InjectionLevel, creature.InjectionExp, creature.InjectionItemCount) = (
            responseBody.injectionLevel,
            responseBody.injectionExp,
            responseBody.injectionItemCount
        );
        MyHero.Gold = responseBody.gold;
        MergeSlots(responseBody.changedInventorySlots);
        ApplyStrength(responseBody.maxHP, responseBody.hp);
        EventCreatureInject?.Invoke(responseBody.isCritical, nOldLevel < creature.InjectionLevel);
    }

    void OnEventResCreatureInjectionRetrieval(int nReturnCode, CreatureInjectionRetrievalResponseBody responseBody)
    {
        // The response is not asked for the new injection values. Retrieval puts the creature back
        // to the starting point, which is level 1, not 0, with no experience and no items counted.
        if (!Succeeded(nReturnCode, "A145_ERROR_008", 1) || GetHeroCreature(m_guidInstanceId) is not { } creature)
            return;
        (creature.InjectionLevel, creature.InjectionExp, creature.InjectionItemCount) = (1, 0, 0);
        MergeSlots(responseBody.changedInventorySlots);
        ApplyStrength(responseBody.maxHP, responseBody.hp);
        EventCreatureInjectionRetrieval?.Invoke();
    }

    void OnEventResCreatureVary(int nReturnCode, CreatureVaryResponseBody responseBody)
    {
        // The daily count belongs to the hero and not to the creature, so a variation of one
        // creature uses up the allowance for all of them.
        if (!Succeeded(nReturnCode, "A145_ERROR_009", 2) || GetHeroCreature(m_guidInstanceId) is not { } creature)
            return;
        (m_dtCreatureVariationCountDate, m_nDailyCreatureVariationCount) = (responseBody.date, responseBody.dailyCreatureVariationCount);
        creature.Quality = responseBody.quality;
        creature.UpdateCreatureBaseAttrs(responseBody.baseAttrs);
        MergeSlots(responseBody.changedInventorySlot);
        ApplyStrength(responseBody.maxHP, responseBody.hp);
        EventCreatureVariation?.Invoke();
    }

    void OnEventResCreatureAdditionalAttrSwitch(int nReturnCode, CreatureAdditionalAttrSwitchResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A145_ERROR_010", 1) || GetHeroCreature(m_guidInstanceId) is not { } creature)
            return;
        // Gets only the ids of the new attributes, in contrast to a variation, which brings base
        // attributes with their values.
        creature.UpdateCreatureAdditionalAttrs(responseBody.additionalAttrIds);
        MergeSlots(responseBody.changedInventorySlot);
        ApplyStrength(responseBody.maxHP, responseBody.hp);
        EventCreatureAdditionalAttrSwitch?.Invoke();
    }

    void OnEventResCreatureSkillSlotOpen(int nReturnCode, CreatureSkillSlotOpenResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A145_ERROR_011", 1) || GetHeroCreature(m_guidInstanceId) is not { } creature)
            return;
        // The server's number is the total of additionally opened slots and replaces the old one.
        // An empty slot gives no strength by itself, so no HP is applied here.
        creature.AdditionalOpenSkillSlotCount = responseBody.additionalOpenSkillSlotCount;
        MergeSlots(responseBody.changedInventorySlots);
        EventCreatureSkillSlotOpen?.Invoke();
    }

    void OnEventResCreatureCompose(int nReturnCode, CreatureComposeResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A145_ERROR_012", 4) || GetHeroCreature(m_guidInstanceId) is not { } creature)
            return;
        // The material is removed only after the main creature has been found, and before the
        // event, so listeners no longer see it in the list.
        RemoveHeroCreature(m_guidMaterialInstanceId);
        creature.UpdateCreatureSkills(responseBody.mainHeroCreatureSkills);
        MergeSlots(responseBody.changedInventorySlots);
        ApplyStrength(responseBody.maxHP, responseBody.hp);
        // Passes the id of the main creature, the one that remains.
        EventCreatureCompose?.Invoke(creature.InstanceId);
    }

    // What is possible now

    static CsGameData Data => CsGameData.Instance;

    /// <summary>
    /// Compares with the level table instead of a fixed maximum. If the table ends at 50, a
    /// creature at 49 still finds a higher entry and isn't grown, while one at 50 is. With an empty
    /// table every creature counts as grown.
    /// </summary>
    public static bool IsGrown(CsHeroCreature creature) => !Data.CreatureLevelList.Exists(level => level.Level > creature.Level);

    /// <summary>
    /// Any food will do, as items are counted by type. Food alone is not enough: at least one
    /// creature must still be able to gain a level.
    /// </summary>
    public bool CheckCreatureRear() =>
        MyHero.GetItemCountByItemType((int)EnItemType.CreatureFood) > 0 && m_listCsHeroCreature.Exists(creature => !IsGrown(creature));

    public bool CheckCreatureVaritaion() => m_listCsHeroCreature.Exists(CheckCreatureVaritaion);

    /// <summary>
    /// Needs the item, a variation left for today under the hero's VIP level, and something to
    /// improve: at least one base attribute below its maximum. With values of 80 and 100 and a
    /// maximum of 100 for both, the first one is enough. If the maximum can't be found, the
    /// comparison with null is false and the attribute doesn't count.
    /// </summary>
    public bool CheckCreatureVaritaion(CsHeroCreature creature) =>
        MyHero.GetItemCount(CsGameConfig.Instance.CreatureVariationRequiredItemId) >= c_nRequireItemCount
        && m_nDailyCreatureVariationCount < MyHero.VipLevel.CreatureVariationMaxCount
        && creature.HeroCreatureBaseAttrList.Exists(attr =>
            attr.BaseValue < creature.Creature?.GetCreatureBaseAttrValue(attr.CreatureBaseAttr?.Attr?.AttrId ?? 0)?.MaxAttrValue
        );

    /// <summary>Without a creature there is nothing to switch.</summary>
    public bool CheckCreatureSwitch() =>
        m_listCsHeroCreature.Count > 0
        && MyHero.GetItemCount(CsGameConfig.Instance.CreatureAdditionalAttrSwitchRequiredItemId) >= c_nRequireItemCount;

    /// <summary>
    /// Passes on the overload for a single creature, so one creature that can be injected is
    /// enough.
    /// </summary>
    public bool CheckCreatureInjection() => m_listCsHeroCreature.Exists(CheckCreatureInjection);

    /// <summary>
    /// Two limits apply: the maximum that the creature's own level allows, and the end of the
    /// injection table. At injection level 5 with a maximum of 5, the creature must be fed first,
    /// even if the table goes on.
    /// </summary>
    public static bool CheckCreatureInjection(CsHeroCreature creature) =>
        creature.InjectionLevel < creature.CreatureLevel?.MaxInjectionLevel
        && Data.CreatureInjectionLevelList.Exists(level => level.InjectionLevel > creature.InjectionLevel)
        && MyHero.GetItemCountByItemType((int)EnItemType.CreatureEssence) >= creature.CreatureInjectionLevel?.RequiredItemCount
        && MyHero.Gold >= creature.CreatureInjectionLevel.RequiredGold;
}
