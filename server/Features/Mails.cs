using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>The mailbox. It also receives whatever other features give but the bag can't hold.</summary>
sealed class Mails : Rules
{
    /// <summary>Title and text of a mail are keys of the client texts (type 1 would be plain text).</summary>
    const int TextKey = 2;
    const int UsualDays = 30;

    /// <summary>At most this many mails are part of the login, which has to fit into one message. The rest are sent one by one.</summary>
    const int MostAtOnce = 30;

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        Write(hero);
        var box = BoxOf(hero);
        login.mails = box.Mails.Take(MostAtOnce).Select(Shown).ToArray();
        hero.Moment<Bundle>().Mails = box.Mails.Skip(MostAtOnce).ToList();
    }

    public override void Arrived(Hero hero, Place place)
    {
        var bundle = hero.Moment<Bundle>();
        foreach (var mail in bundle.Mails)
            Tell(hero, new SEBNewMailEventBody { mail = Shown(mail) });
        bundle.Mails = [];
    }

    public override void LevelUp(Hero hero) => Deliver(hero);
    public override void StoryWentOn(Hero hero) => Deliver(hero);

    /// <summary>Some letters are due between two levels.</summary>
    [Every(20)]
    void Deliver(Hero hero)
    {
        if (DueTo(hero).Any())
            Write(hero).ForEach(mail => Tell(hero, new SEBNewMailEventBody { mail = Shown(mail) }));
    }

    /// <summary>
    /// Sends a mail whose title and text are keys of the client texts. A hero in the world is told at once, one who is still on the way
    /// there on arrival.
    /// </summary>
    public void Send(Hero hero, string titleKey, string textKey, IEnumerable<(int ItemId, int Count)> gifts)
    {
        var mail = Post(hero, titleKey, textKey, gifts);
        if (hero.Place != null)
            Tell(hero, new SEBNewMailEventBody { mail = Shown(mail) });
        else
            hero.Moment<Bundle>().Mails.Add(mail);
    }

    /// <summary>Gives the item rewards with these ids. What doesn't fit into the bag is mailed.</summary>
    public PDInventorySlot[] Hand(Hero hero, IEnumerable<long> itemRewardIds) =>
        Hand(
            hero,
            itemRewardIds
                .Select(Data.ItemReward)
                .OfType<WPDItemReward>()
                .Select(reward => (reward.itemId, reward.itemCount, reward.itemOwned))
        );

    public PDInventorySlot[] Hand(Hero hero, IEnumerable<(int ItemId, int Count, bool Owned)> things)
    {
        var (slots, left) = (Array.Empty<PDInventorySlot>(), new List<(int ItemId, int Count)>());
        foreach (var (itemId, count, owned) in things)
            if (The<Inventory>().HasRoom(hero, itemId, count, owned))
                slots = [.. slots, .. The<Inventory>().Give(hero, itemId, count, owned, Refusal.NotAllowed)];
            else
                left.Add((itemId, count));
        if (left.Count > 0)
            Send(hero, "LETTER_TITLE_REST", "LETTER_TEXT_REST", left);
        return The<Inventory>().Current(hero, slots);
    }

    MailReceiveResponseBody MailReceive(Hero hero, MailReceiveCommandBody command)
    {
        var mail = BoxOf(hero).Mails.Find(mail => mail.Id == command.mailId) ?? throw Refuse(101);
        Require(!mail.IsReceived, 102);
        Require(mail.Gifts.Length > 0, 103);
        return new() { changedInventorySlots = Take(hero, mail) };
    }

    /// <summary>Takes every mail whose gifts fit completely into the bag.</summary>
    MailReceiveAllResponseBody MailReceiveAll(Hero hero)
    {
        var (taken, slots) = (new List<Guid>(), Array.Empty<PDInventorySlot>());
        foreach (var mail in BoxOf(hero).Mails.Where(mail => HasGifts(mail) && Fits(hero, mail)))
        {
            slots = [.. slots, .. Take(hero, mail)];
            taken.Add(mail.Id);
        }
        return new() { receivedMails = taken.ToArray(), changedInventorySlots = The<Inventory>().Current(hero, slots) };
    }

    void MailDelete(Hero hero, MailDeleteCommandBody command)
    {
        var mails = BoxOf(hero).Mails;
        var mail = mails.Find(mail => mail.Id == command.mailId) ?? throw Refuse(101);
        Require(!HasGifts(mail), 102);
        mails.Remove(mail);
    }

    /// <summary>No gift is lost: the client empties its list, so the mails that still hold gifts are sent again.</summary>
    void MailDeleteAll(Hero hero)
    {
        var mails = BoxOf(hero).Mails;
        Require(mails.RemoveAll(mail => !HasGifts(mail)) > 0, 101);
        foreach (var mail in mails)
            Tell(hero, new SEBNewMailEventBody { mail = Shown(mail) });
    }

    /// <summary>
    /// Posts the letters of this world that the hero has reached. Those that mention something the hero hasn't done yet wait until then.
    /// </summary>
    List<Mail> Write(Hero hero)
    {
        var (box, way, due) = (BoxOf(hero), The<Growth>().WayOf(hero), DueTo(hero).ToArray());
        box.Waiting =
        [
            .. Game.Luck.Letters.Where(letter => IsReached(letter, box, way) && !due.Contains(letter)).Select(letter => letter.Title),
        ];
        box.LettersUpTo = Math.Max(box.LettersUpTo, way);
        return due.Select(letter => Post(hero, letter.Title, letter.Text, letter.Gifts)).ToList();
    }

    IEnumerable<Letter> DueTo(Hero hero)
    {
        var (box, way) = (hero.Peek<Box>(), The<Growth>().WayOf(hero));
        return Game.Luck.Letters.Where(letter => IsReached(letter, box, way) && The<MainQuests>().HasCompleted(hero, letter.After));
    }

    static bool IsReached(Letter letter, Box box, double way) =>
        letter.Level > box.LettersUpTo && letter.Level <= way || box.Waiting.Contains(letter.Title);

    Mail Post(Hero hero, string titleKey, string textKey, IEnumerable<(int ItemId, int Count)> gifts)
    {
        var days = Data.Config.mailRetentionDay > 0 ? Data.Config.mailRetentionDay : UsualDays;
        var attachments = gifts
            .Where(gift => Data.Item(gift.ItemId) != null)
            .Select(
                (gift, i) =>
                    new PDMailAttachment
                    {
                        no = i + 1,
                        itemId = gift.ItemId,
                        itemCount = gift.Count,
                        itemOwned = true,
                    }
            );
        var mail = new Mail
        {
            Id = Guid.NewGuid(),
            Title = titleKey,
            Text = textKey,
            Until = Now.AddDays(days),
            Gifts = attachments.ToArray(),
        };
        BoxOf(hero).Mails.Add(mail);
        return mail;
    }

    PDInventorySlot[] Take(Hero hero, Mail mail)
    {
        mail.IsReceived = true;
        return The<Inventory>()
            .Current(
                hero,
                mail.Gifts.Select(gift => The<Inventory>().Give(hero, gift.itemId, gift.itemCount, gift.itemOwned, 104)).ToArray()
            );
    }

    bool Fits(Hero hero, Mail mail) => mail.Gifts.GroupBy(gift => (gift.itemId, gift.itemOwned))
        .Sum(kind => The<Inventory>().SlotsFor(hero, kind.Key.itemId, kind.Sum(gift => gift.itemCount), kind.Key.itemOwned))
    <= The<Inventory>().FreeSlotsOf(hero);

    static bool HasGifts(Mail mail) => !mail.IsReceived && mail.Gifts.Length > 0;

    PDMail Shown(Mail mail) => new()
    {
        id = mail.Id,
        titleType = TextKey,
        title = mail.Title,
        contentType = TextKey,
        content = mail.Text,
        remainingTime = (float)(mail.Until - Now).TotalSeconds,
        received = mail.IsReceived,
        attachments = mail.Gifts,
    };

    /// <summary>The mailbox without expired mails. The newest mail is the last.</summary>
    Box BoxOf(Hero hero)
    {
        var box = hero.State<Box>();
        box.Mails.RemoveAll(mail => mail.Until <= Now);
        return box;
    }

    /// <summary>Mails that the client hasn't been told about yet.</summary>
    sealed class Bundle
    {
        public List<Mail> Mails = [];
    }

    internal sealed class Box
    {
        public List<Mail> Mails = [];

        /// <summary>The level up to which the hero has received this world's letters, apart from those that wait for the story.</summary>
        public double LettersUpTo;
        public List<string> Waiting = [];
    }

    internal sealed class Mail
    {
        public Guid Id;
        public string Title = "", Text = "";
        public DateTimeOffset Until;
        public bool IsReceived;
        public PDMailAttachment[] Gifts = [];
    }
}
