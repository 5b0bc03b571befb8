using System.Reflection;
using Mrvn;

namespace Tests.Views;

/// <summary>Handlers find their events by name. What no event is called like is heard never, and nobody would notice.</summary>
public sealed class ListeningTests
{
    const BindingFlags Any = BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    static readonly Type[] s_types = typeof(CsManager).Assembly.GetTypes();
    static readonly HashSet<string> s_events = [.. s_types.SelectMany(type => type.GetEvents()).Select(news => news.Name)];

    /// <summary>Those of the managers and the hubs. Pages have some of their own, for who opens them.</summary>
    static readonly HashSet<string> s_told = [.. s_types.Where(type => type.IsSubclassOf(typeof(CsManager)) || type.Namespace == "Mrvn" && type.Name.StartsWith("CsGameEvent")).SelectMany(type => type.GetEvents()).Select(news => news.Name)];

    /// <summary>A handler may wait for an event that is still to come, but not for one that is nearly there.</summary>
    [Fact]
    public void No_handler_misses_its_event_by_a_letter()
    {
        Tell(from heard in Handlers()
             let near = s_events.Contains(heard.Event) ? null : s_events.FirstOrDefault(known => IsNear(known, heard.Event))
             where near != null || heard.Method.IsStatic
             select $"{heard.Type.Name}.{heard.Method.Name} {(heard.Method.IsStatic ? "is static, so it hears nothing" : $"hears nothing, there is {near}")}");
    }

    /// <summary>The event is there, but not where the view listens: nobody would notice that either.</summary>
    [Fact]
    public void Every_view_listens_where_its_events_are_told()
    {
        var app = new App();
        Tell(app.Do(() => (from heard in Handlers()
                           where heard.Type.IsSubclassOf(typeof(GameView)) && s_told.Contains(heard.Event)
                           from view in s_types
                           where !view.IsAbstract && heard.Type.IsAssignableFrom(view)
                           where !SourcesOf(view).Any(source => source.GetType().GetEvent(heard.Event) != null)
                           select $"{view.Name}.{heard.Method.Name} waits for {heard.Event}, which none of its sources has").ToArray()));
    }

    static object[] SourcesOf(Type view) =>
        (object[])typeof(GameView).GetProperty("Sources", BindingFlags.Instance | BindingFlags.NonPublic)!.GetValue(System.Runtime.CompilerServices.RuntimeHelpers.GetUninitializedObject(view))!;

    /// <summary>A manager hears answers and events of the server by two beginnings of names, and only with the right bodies.</summary>
    [Fact]
    public void Every_handler_of_the_server_fits()
    {
        Tell(from type in s_types
             where type.IsSubclassOf(typeof(CsManager))
             from method in type.GetMethods(Any)
             where method.Name.StartsWith("OnEventRes") || method.Name.StartsWith("OnEventEvt")
             let body = method.GetParameters().LastOrDefault()?.ParameterType.Name ?? "nothing"
             where body != nameof(EventArgs)        // an answer of the device, not of the server
             where method.IsStatic || !body.StartsWith(method.Name[7] == 'R' ? method.Name[10..] + "Res" : $"SEB{method.Name[10..]}EventBody")
             select $"{type.Name}.{method.Name} takes {body}");
    }

    /// <summary>Every manager of quests starts and stops playing by itself: a view that hears all of them takes each for the one that it means.</summary>
    [Fact]
    public void No_view_hears_an_event_that_several_managers_have()
    {
        var shared = s_types.Where(type => type.IsSubclassOf(typeof(CsManager)) && !type.IsAbstract).SelectMany(type => type.GetEvents()).GroupBy(news => news.Name)
            .Where(all => all.Count() > 1).Select(all => all.Key).ToHashSet();
        Assert.Contains("EventStartAutoPlay", shared);
        Tell(from heard in Handlers() where shared.Contains(heard.Event) select $"{heard.Type.Name}.{heard.Method.Name}: listen to the one manager that is meant");
    }

    /// <summary>A class hears an event with one method. A second one would only wait, unless another source has an event of that name.</summary>
    [Fact]
    public void No_class_hears_an_event_twice()
    {
        var sources = s_types.SelectMany(type => type.GetEvents(BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly)).CountBy(news => news.Name).ToDictionary();
        Tell(from heard in Handlers()
             where heard.Method.Name != "Draw"      // a page is drawn anew besides
             group heard.Method.Name by (heard.Type, heard.Event) into methods
             where sources.TryGetValue(methods.Key.Event, out var count) && methods.Count() > count
             select $"{methods.Key.Type.Name}: only one of {string.Join(", ", methods)} hears {methods.Key.Event}");
    }

    static IEnumerable<(Type Type, MethodInfo Method, string Event)> Handlers() =>
        from type in s_types
        where type.IsSubclassOf(typeof(GameView)) || type.IsSubclassOf(typeof(CsScene))
        from method in type.GetMethods(Any)
        from name in method.GetCustomAttribute<HearsAttribute>()?.Names ?? (method.Name.StartsWith("OnEvent") ? [method.Name[2..]] : [])
        select (type, method, name);

    static void Tell(IEnumerable<string> slips)
    {
        var all = string.Join("\n", slips.Distinct());
        Assert.True(all == "", all);
    }

    /// <summary>At most two letters more, less or other, and not the first one.</summary>
    static bool IsNear(string a, string b)
    {
        if (Math.Abs(a.Length - b.Length) > 2 || a["Event".Length] != b["Event".Length])
            return false;
        var row = Enumerable.Range(0, b.Length + 1).ToArray();
        for (var i = 1; i <= a.Length; i++)
        {
            var (corner, _) = (row[0], row[0] = i);
            for (var j = 1; j <= b.Length; j++)
                (corner, row[j]) = (row[j], Math.Min(Math.Min(row[j], row[j - 1]) + 1, corner + (a[i - 1] == b[j - 1] ? 0 : 1)));
        }
        return row[^1] <= 2;
    }
}
