using System.Reflection;
using ClientCommon;

namespace Server;

/// <summary>Finds every feature and its rules, and reports mismatches when the server starts.</summary>
sealed class RuleBook
{
    const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    readonly Dictionary<Type, Rules> _features;
    readonly Dictionary<ClientCommandName, Rule> _commands = [];
    readonly Dictionary<ClientEventName, Rule> _events = [];

    public RuleBook(Game game, IEnumerable<Type> features)
    {
        _features = features.ToDictionary(type => type, type => (Rules)Activator.CreateInstance(type, nonPublic: true)!);
        Features = [.. _features.Values];
        foreach (var feature in Features)
        {
            feature.Game = game;
            foreach (var method in MethodsOf(feature.GetType()).DistinctBy(method => method.GetBaseDefinition()))
                Add(feature, method);
        }
    }

    /// <summary>An array, because the hooks of all features are called thousands of times a second.</summary>
    public Rules[] Features { get; }
    public List<(Rule Rule, TimeSpan Interval)> Timed { get; } = [];
    public List<Rule> Daily { get; } = [];

    public static IEnumerable<Type> AllFeatures { get; } =
        typeof(Rules).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(Rules)) && !type.IsAbstract).ToArray();

    public T The<T>() where T : Rules => (T)_features[typeof(T)];

    public Rule? CommandOf(ClientCommandName name) => _commands.GetValueOrDefault(name);
    public Rule? EventOf(ClientEventName name) => _events.GetValueOrDefault(name);

    /// <summary>The methods of the class itself first, then those of its base classes.</summary>
    static IEnumerable<MethodInfo> MethodsOf(Type type) =>
        type == typeof(Rules) ? [] : type.GetMethods(Own).Concat(MethodsOf(type.BaseType!));

    void Add(Rules feature, MethodInfo method)
    {
        if (method.GetCustomAttribute<CommandAttribute>() is { } family)
            foreach (
                var name in family
                    .Names.Select(name => name.Replace("*", feature.GetType().Name))
                    .Where(Bodies.IsCommand)
                    .Select(Enum.Parse<ClientCommandName>)
            )
                _commands.TryAdd(name, new(feature, method, Bodies.CommandOf(name)));
        else if (method.GetCustomAttribute<EveryAttribute>() is { } every)
            Timed.Add((new(feature, method), every.Interval));
        else if (method.GetCustomAttribute<MidnightAttribute>() != null)
            Daily.Add(new(feature, method));
        else if (method.GetBaseDefinition().DeclaringType == typeof(Rules))
            return; // an override of a hook that all features have, such as Login
        else if (Enum.TryParse<ClientCommandName>(method.Name, out var command))
            _commands.Add(command, Fitting(feature, method, Bodies.CommandOf(command), Bodies.ResponseOf(method.Name)));
        else if (Enum.TryParse<ClientEventName>(method.Name, out var news))
            _events.Add(news, Fitting(feature, method, Bodies.EventOf(news), null));
    }

    /// <summary>
    /// Makes the rule for the message that the method is named after. The method takes the actor and, optionally, the message's body.
    /// </summary>
    static Rule Fitting(Rules feature, MethodInfo method, Type body, Type? answer)
    {
        var types = method.GetParameters().Select(parameter => parameter.ParameterType).ToArray();
        var fits =
            types.Length is 1 or 2
            && Rule.IsActor(types[0])
            && (types.Length == 1 || types[1] == body)
            && (method.ReturnType == typeof(void) || method.ReturnType == answer);
        return fits ? new(feature, method, body) : throw new InvalidOperationException(
            $"{feature.GetType().Name}.{method.Name} is named after a message, so it must take a Hero, an Account or a Session, then nothing or {body.Name}, and return {(answer == null ? "" : answer.Name + " or ")}nothing."
        );
    }
}

/// <summary>One method of a feature that the game calls.</summary>
/// <param name="message">the body type of the message that it handles, if any; the method may leave that parameter out</param>
sealed class Rule(Rules feature, MethodInfo method, Type? message = null)
{
    readonly MethodInvoker _method = MethodInvoker.Create(method);
    readonly Type? _actor = method.GetParameters().FirstOrDefault()?.ParameterType;
    readonly Type? _body = method.GetParameters().Length == 2 ? message : null;

    public static bool IsActor(Type? type) => type == typeof(Hero) || type == typeof(Account) || type == typeof(Session);

    public string Name { get; } = $"{feature.GetType().Name}.{method.Name}";
    public bool IsForHeroes => _actor == typeof(Hero);

    /// <summary>Who acts in this session. Refused if the rule isn't open to this session, or not yet.</summary>
    public object ActorIn(Session session)
    {
        object? who = _actor == typeof(Hero) ? session.Hero : _actor == typeof(Account) ? session.Account : session;
        return who ?? throw new Refusal(Refusal.NotAllowed);
    }

    public Body? Read(byte[] bytes)
    {
        try
        {
            return _body == null ? null : Body.DeserializeRaw(bytes, _body);
        }
        catch (Exception fault) when (fault is IOException or InvalidDataException or ArgumentException)
        {
            throw new Refusal(Refusal.Unreadable);
        }
    }

    /// <summary>Returns the response body, or a record to fill it from.</summary>
    public object? Run(object? who, Body? what) =>
        _actor == null ? _method.Invoke(feature) : _body == null ? _method.Invoke(feature, who) : _method.Invoke(feature, who, what);
}
