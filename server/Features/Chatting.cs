/*
 * Checks a chat message, finds who is to hear it and sends them one event with the sender, the
 * text and a link. The checks on text, waiting time and banned words come before the partner is
 * looked up and the world chat item is taken, so a message they refuse costs nothing. Voice keeps
 * a hero's waiting time between messages.
 */
using System.Globalization;
using ClientCommon;

namespace Server;

/// <summary>Chat: to the nation, its ally, the world, the party, the guild, or one hero.</summary>
sealed class Chatting : Rules
{
    const int Nation = 1, Alliance = 2, World = 3, Party = 4, Guild = 5, OneToOne = 6;

    /// <summary>The client waits between two messages, but the first one may be held up on its way.</summary>
    static readonly TimeSpan s_haste = TimeSpan.FromSeconds(1);

    ChattingMessageSendResponseBody ChattingMessageSend(Hero hero, ChattingMessageSendCommandBody command)
    {
        var (text, voice, config) = (string.Concat(command.messages ?? []), hero.Moment<Voice>(), Data.Config);
        // Both parts count together for the length, and below for banned words. A link can stand
        // without visible text, but at least one part must come with it. A configured limit of 0
        // still lets one character through.
        Require(
            command.messages is { Length: 1 or 2 }
                && (text.Any(IsVisible) || command.link != null)
                && text.Length <= Math.Max(1, config.chattingMaxLength),
            101
        );
        Require(voice.SilentUntil <= Now + s_haste, 102);
        Require(!Data.IsBanned(text), 103);
        var (target, slot) = (
            command.type == OneToOne ? Partner(hero, command.targetHeroId) : null,
            command.type == World ? PayForTheWorld(hero) : null
        );
        Tell(ListenersTo(hero, command.type, target), new SEBChattingMessageReceivedEventBody
        {
            type = command.type,
            messages = command.messages,
            link = Real(hero, command.link),
            sender = The<Profiles>().Short(hero),
            target = target == null ? null : The<Profiles>().Short(target),
        });
        // Counted from the end of a wait that still runs, so early messages gain nothing: with an
        // interval of 3 seconds, a message at 0 allows the next from 2 on, and one sent at 2 moves
        // the end from 3 to 6, not to 5.
        voice.SilentUntil = (voice.SilentUntil > Now ? voice.SilentUntil : Now).AddSeconds(config.chattingMinInterval);
        return new() { changedInventorySlot = slot };
    }

    /// <summary>
    /// Format characters such as the zero-width space show nothing, so a text of only these counts
    /// as empty.
    /// </summary>
    static bool IsVisible(char letter) =>
        !char.IsWhiteSpace(letter) && !char.IsControl(letter) && char.GetUnicodeCategory(letter) != UnicodeCategory.Format;

    /// <summary>Tells all players what a hero has found or achieved.</summary>
    public void Announce(Hero hero, PDSystemMessage news)
    {
        var sheet = hero.Peek<HeroSheet>();
        (news.nationId, news.heroId, news.heroName) = (sheet.NationId, hero.Id, sheet.Name);
        Tell(All, new SEBSystemMessageEventBody { systemMessage = news });
    }

    IEnumerable<Hero> ListenersTo(Hero hero, int type, Hero? target)
    {
        var sheet = hero.Peek<HeroSheet>();
        Require(type != Party || sheet.PartyId != default, 104);
        Require(type != Guild || sheet.GuildId != default, 104);
        return type switch
        {
            Nation => InNation(sheet.NationId),
            Alliance => InNation(sheet.NationId).Concat(InNation(The<NationAlliances>().AllyOf(sheet.NationId))),
            World => All,
            Party => InParty(hero),
            Guild => InGuild(hero),
            OneToOne => [hero, target!],
            _ => throw Refuse(101),
        };
    }

    Hero Partner(Hero hero, Guid id)
    {
        var partner = The<Profiles>().Known(id);
        // An unknown hero passes this check, since null isn't the sender, and then gets the same
        // refusal as one who is offline.
        Require(partner != hero, 101);
        return partner?.Session != null ? partner : throw Refuse(105);
    }

    /// <summary>
    /// Without a configured item id above 0, world chat is free and there is no changed slot to
    /// report.
    /// </summary>
    PDInventorySlot? PayForTheWorld(Hero hero) =>
        Data.Config.worldChattingItemId is > 0 and var itemId ? The<Inventory>().Take(hero, itemId, 1, 106)[0] : null;

    /// <summary>A hero can only link gear that it really has, and the link shows the gear as the server knows it.</summary>
    PDChattingLink? Real(Hero hero, PDChattingLink? link) => link switch
    {
        PDMainGearChattingLink { gear: { } gear } => new PDMainGearChattingLink { gear = The<MainGears>().GearOf(hero, gear.id) },
        PDSubGearChattingLink { gear: { } gear } => new PDSubGearChattingLink { gear = SubGears.GearOf(hero, gear.subGearId) },
        PDMountGearChattingLink { gear: { } gear } => new PDMountGearChattingLink { gear = The<MountGears>().GearOf(hero, gear.id) },
        _ => null,
    };

    sealed class Voice : ILasting
    {
        /// <summary>
        /// Starts at the earliest possible time, so the first message needn't wait.
        /// </summary>
        public DateTimeOffset SilentUntil;
    }
}
