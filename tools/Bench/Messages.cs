/*
 * Feeds a session from a scripted peer instead of a network and times how long it takes to handle
 * one frame's events. Each frame, the peer queues its events, session.Service passes them on, and
 * the handlers merely count, so that the result shows the cost of delivery. The count is compared
 * at the end with the number sent.
 */
using System.Diagnostics;
using ClientCommon;
using Mrvn.Net;
using Mrvn.Tests;

namespace Bench;

/// <summary>What the network costs per frame in a busy place: 5,000 events a second, each passed to its handlers.</summary>
static class Messages
{
    /// <summary>
    /// 5000 / 60 is 83 in whole numbers; one more makes 84 a frame, or 5,040 a second. That is 14
    /// rounds through the six messages of s_talk.
    /// </summary>
    const int PerFrame = 5000 / 60 + 1, Frames = 1000, WarmUp = 200;

    /// <summary>
    /// Serialized once, so that making the bodies costs nothing during the frames.
    /// </summary>
    static readonly (ServerEventName Name, byte[] Body)[] s_talk =
    [
        (ServerEventName.MonsterMove, new SEBMonsterMoveEventBody().Serialize()),
        (ServerEventName.HeroMove, new SEBHeroMoveEventBody().Serialize()),
        (ServerEventName.MonsterMove, new SEBMonsterMoveEventBody().Serialize()),
        (ServerEventName.HeroMove, new SEBHeroMoveEventBody().Serialize()),
        (ServerEventName.MonsterHit, new SEBMonsterHitEventBody { hitResult = new() }.Serialize()),
        (ServerEventName.HeroEnter, new SEBHeroEnterEventBody { hero = new() }.Serialize()),
    ];

    public static void Run()
    {
        using var app = new App(new() { Log = _ => { } });
        using var _ = app.Enter();
        var peer = new ScriptedPeer();
        var session = CsMrvnSession.Instance;
        session.Init("127.0.0.1", "Bench", 1, 1);
        peer.Greet();
        // Handles the greeting before the measured frames begin.
        session.Service();
        var heard = 0;
        session.EventEvtMonsterMove += _ => heard++;
        session.EventEvtHeroMove += _ => heard++;
        session.EventEvtMonsterHit += _ => heard++;
        session.EventEvtHeroEnter += _ => heard++;

        var times = new List<double>();
        for (var frame = 0; frame < Frames + WarmUp; frame++)
        {
            for (var i = 0; i < PerFrame; i++) peer.Tell(s_talk[i % s_talk.Length].Name, s_talk[i % s_talk.Length].Body);
            // Starts after the events are queued and stops before the peer and the app do their
            // part.
            var start = Stopwatch.GetTimestamp();
            session.Service();
            if (frame >= WarmUp) times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            peer.Take();
            app.Step();
        }
        times.Sort();
        if (heard != PerFrame * (Frames + WarmUp)) Console.Error.WriteLine($"only {heard} events arrived");
        Report.Line("5,000 messages a second, time per frame", "2 ms", Report.Ms(times[Frames / 2]));
        // Of 1,000 sorted times, this is number 990 counted from 0, so nine are behind it.
        Report.Line("  99 of 100 frames", "2 ms", Report.Ms(times[Frames * 99 / 100]));
    }
}
