using ClientCommon;

namespace Server;

/// <summary>The server's clock and calendar.</summary>
sealed class Days : Rules
{
    /// <summary>The day on which the server was first started.</summary>
    public DateTime Opened => Game.World.Peek<Age>().Opened;

    public override void Start()
    {
        var age = Game.World.State<Age>();
        if (age.Opened == default)
            age.Opened = Today;
    }

    public override void Login(Hero hero, HeroLoginResponseBody login) =>
        (login.time, login.date, login.serverOpenDate) = (Now, Now.DateTime, Opened);

    GetTimeResponseBody GetTime(Account account) => new() { time = Now };

    [Midnight]
    void BeginDay() => Tell(All, new SEBDateChangedEventBody { time = Now });

    /// <summary>The first start of a day counts too. If the file is damaged later, no more than a day of play is lost.</summary>
    [Midnight]
    void KeepCopy() =>
        Game.Store.KeepCopy()
            .ContinueWith(copy => Game.LogFault("Days.KeepCopy", copy.Exception!), TaskContinuationOptions.OnlyOnFaulted);

    sealed class Age
    {
        public DateTime Opened;
    }
}
