using System.Reflection;
using ClientCommon;

namespace Server;

/// <summary>Finds every feature and its methods, and names what does not fit together when the server starts.</summary>
sealed class RuleBook
{
    const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    readonly Dictionary<Type, Rules> _features;
    readonly Dictionary<ClientCommandName, Rule> _commands = [];
    readonly Dictionary<ClientEventName, Rule> _events = [];

    public RuleBook(Game game, IEnumerable<Type> features)
    {
        _features = features.ToDictionary(type => type, type => (Rules)Activator.CreateInstance(type, nonPublic: true)!);
        foreach (var feature in Features)
        {
            feature.Game = game;
            foreach (var method in MethodsOf(feature.GetType()).DistinctBy(method => method.GetBaseDefinition()))
                Add(feature, method);
        }
    }

    public IEnumerable<Rules> Features => _features.Values;
    public List<(Rule Rule, TimeSpan Interval)> Timed { get; } = [];
    public List<Rule> Daily { get; } = [];

    public static IEnumerable<Type> AllFeatures { get; } =
        typeof(Rules).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(Rules)) && !type.IsAbstract).ToArray();

    public T The<T>() where T : Rules => (T)_features[typeof(T)];

    public Rule? CommandOf(ClientCommandName name) => _commands.GetValueOrDefault(name);
    public Rule? EventOf(ClientEventName name) => _events.GetValueOrDefault(name);

    /// <summary>Its own first, then those of its family.</summary>
    static IEnumerable<MethodInfo> MethodsOf(Type type) => type == typeof(Rules) ? [] : type.GetMethods(Own).Concat(MethodsOf(type.BaseType!));

    void Add(Rules feature, MethodInfo method)
    {
        if (method.GetCustomAttribute<CommandAttribute>() is { } family)
            foreach (var name in family.Names.Select(name => name.Replace("*", feature.GetType().Name)).Where(Bodies.IsCommand).Select(Enum.Parse<ClientCommandName>))
                _commands.TryAdd(name, new(feature, method, Bodies.CommandOf(name)));
        else if (method.GetCustomAttribute<EveryAttribute>() is { } every)
            Timed.Add((new(feature, method), every.Interval));
        else if (method.GetCustomAttribute<MidnightAttribute>() != null)
            Daily.Add(new(feature, method));
        else if (method.GetBaseDefinition().DeclaringType == typeof(Rules))
            return;     // what all features may take part in, such as a login
        else if (Enum.TryParse<ClientCommandName>(method.Name, out var command))
            _commands.Add(command, Fitting(feature, method, Bodies.CommandOf(command), Bodies.ResponseOf(method.Name)));
        else if (Enum.TryParse<ClientEventName>(method.Name, out var news))
            _events.Add(news, Fitting(feature, method, Bodies.EventOf(news), null));
    }

    /// <summary>The rule of the message whose name the method has. It takes who acts and, if it wants it, the message's body.</summary>
    static Rule Fitting(Rules feature, MethodInfo method, Type body, Type? answer)
    {
        var types = method.GetParameters().Select(parameter => parameter.ParameterType).ToArray();
        var fits = types.Length is 1 or 2 && Rule.IsActor(types[0]) && (types.Length == 1 || types[1] == body) && (method.ReturnType == typeof(void) || method.ReturnType == answer);
        return fits ? new(feature, method, body) : throw new InvalidOperationException(
            $"{feature.GetType().Name}.{method.Name} has the name of a message. So it takes a Hero, an Account or a Session, then nothing or {body.Name}, and returns {(answer == null ? "" : answer.Name + " or ")}nothing.");
    }
}

/// <summary>One method of a feature that the game calls.</summary>
/// <param name="message">the body of the message that it answers, if it answers one; the method may do without</param>
sealed class Rule(Rules feature, MethodInfo method, Type? message = null)
{
    readonly Type? _actor = method.GetParameters().FirstOrDefault()?.ParameterType;
    readonly Type? _body = method.GetParameters().Length == 2 ? message : null;

    public static bool IsActor(Type? type) => type == typeof(Hero) || type == typeof(Account) || type == typeof(Session);

    public string Name => $"{feature.GetType().Name}.{method.Name}";
    public bool IsForHeroes => _actor == typeof(Hero);

    /// <summary>Who acts in this session; refused when it may not, or not yet.</summary>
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

    /// <summary>What it returns is the response body, or a record to fill that from.</summary>
    public object? Run(object? who, Body? what)
    {
        object?[] arguments = _actor == null ? [] : _body == null ? [who] : [who, what];
        return method.Invoke(feature, BindingFlags.DoNotWrapExceptions, null, arguments, null);
    }
}
