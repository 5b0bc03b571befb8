/*
 * Turns announcement packets into typed messages. CsSystemMessage.Of picks the subclass by the
 * packet's runtime type; the base class holds the hero, the nation and the message's description,
 * and each subclass adds the thing it is about. Receivers tell the kinds apart by class, so a new
 * kind needs both a subclass and a case in Of, without which it comes out as null.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>An announcement to everybody: a hero has obtained or improved something notable.</summary>
[Properties]
public partial class CsSystemMessage(PDSystemMessage packet)
{
    /// <summary>
    /// Looked up by the packet's id at construction and null when nothing is found, so check it
    /// before using it.
    /// </summary>
    readonly CsSystemMessageInfo? m_csSystemMessageInfo = CsGameData.Instance.GetSystemMessageInfo(packet.id);
    readonly CsNation? m_csNation = CsGameData.Instance.GetNation(packet.nationId);
    /// <summary>
    /// Id and name are copied from the packet, since the hero can be anybody and needn't be known
    /// to this client.
    /// </summary>
    readonly Guid m_guidHeroId = packet.heroId;
    readonly string m_strHeroName = packet.heroName;

    /// <summary>Null for an unknown type.</summary>
    public static CsSystemMessage? Of(PDSystemMessage packet) => packet switch
    {
        PDMainGearAcquirementSystemMessage message => new CsSystemMessageMainGearAcquirement(message),
        PDMainGearEnchantmentSystemMessage message => new CsSystemMessageMainGearEnchantment(message),
        PDCreatureCardAcquirementSystemMessage message => new CsSystemMessageCreatureCardAcquirement(message),
        PDCreatureAcquirementSystemMessage message => new CsSystemMessageCreatureAcquirement(message),
        PDCreatureInjectionSystemMessage message => new CsSystemMessageCreatureInjection(message),
        PDCostumeEnchantmentSystemMessage message => new CsSystemMessageCostumeEnchantment(message),
        _ => null,
    };
}

[Packet<PDMainGearAcquirementSystemMessage>]
public partial class CsSystemMessageMainGearAcquirement : CsSystemMessage
{
    /// <summary>
    /// The kind of gear from the game data, not a hero's own CsHeroMainGear.
    /// </summary>
    readonly CsMainGear m_csMainGear;
}

[Packet<PDMainGearEnchantmentSystemMessage>]
public partial class CsSystemMessageMainGearEnchantment : CsSystemMessage
{
    /// <summary>
    /// The same field as in the acquirement message; the class alone tells that the gear was
    /// enchanted and not obtained.
    /// </summary>
    readonly CsMainGear m_csMainGear;
}

[Packet<PDCreatureCardAcquirementSystemMessage>]
public partial class CsSystemMessageCreatureCardAcquirement : CsSystemMessage
{
    readonly CsCreatureCard m_csCreatureCard;
}

[Packet<PDCreatureAcquirementSystemMessage>]
public partial class CsSystemMessageCreatureAcquirement : CsSystemMessage
{
    readonly CsCreature m_csCreature;
}

[Packet<PDCreatureInjectionSystemMessage>]
public partial class CsSystemMessageCreatureInjection : CsSystemMessage
{
    /// <summary>
    /// As with main gear, only the class separates an injection from an acquirement of the same
    /// creature.
    /// </summary>
    readonly CsCreature m_csCreature;
}

[Packet<PDCostumeEnchantmentSystemMessage>]
public partial class CsSystemMessageCostumeEnchantment : CsSystemMessage
{
    readonly CsCostume m_csCostume;
}
