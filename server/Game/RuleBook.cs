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
        var parameters = method.GetParameters();
        var actor = parameters.FirstOrDefault()?.ParameterType;
        var body = parameters.Length == 2 ? parameters[1].ParameterType : null;
        var rule = new Rule(feature, method, actor, body);

        if (method.GetCustomAttribute<CommandAttribute>() is { } family)
            foreach (var name in family.Names.Select(name => name.Replace("*", feature.GetType().Name)).Where(Bodies.IsCommand).Select(Enum.Parse<ClientCommandName>))
                _commands.TryAdd(name, body == null ? rule : new(feature, method, actor, Bodies.CommandOf(name)));
        else if (method.GetCustomAttribute<EveryAttribute>() is { } every)
            Timed.Add((rule, every.Interval));
        else if (method.GetCustomAttribute<MidnightAttribute>() != null)
            Daily.Add(rule);
        else if (!Rule.IsActor(actor) || parameters.Length > 2)
            return;
        else if (body?.IsSubclassOf(typeof(CEBClientEventBody)) == true)
            _events.Add(MessageNames.ClientEventOf(body), rule);
        else if (body?.IsSubclassOf(typeof(CommandBody)) == true || body == null && Bodies.IsCommand(method.Name))
            _commands.Add(rule.CommandName, rule);
    }
}

/// <summary>One method of a feature that the game calls.</summary>
sealed class Rule(Rules feature, MethodInfo method, Type? actor, Type? body)
{
    public static bool IsActor(Type? type) => type == typeof(Hero) || type == typeof(Account) || type == typeof(Session);

    public string Name => $"{feature.GetType().Name}.{method.Name}";
    public bool IsForHeroes => actor == typeof(Hero);

    /// <summary>The command that the method's name says; its bodies must be of the same command.</summary>
    public ClientCommandName CommandName
    {
        get
        {
            var fits = Bodies.IsCommand(method.Name)
                && (body == null || body.Name == method.Name + "CommandBody")
                && (method.ReturnType == typeof(void) || method.ReturnType == Bodies.ResponseOf(method.Name));
            return fits ? Enum.Parse<ClientCommandName>(method.Name) : throw new InvalidOperationException($"{Name}: the method, its command body and its response body belong to different commands.");
        }
    }

    /// <summary>Who acts in this session; refused when it may not, or not yet.</summary>
    public object ActorIn(Session session)
    {
        object? who = actor == typeof(Hero) ? session.Hero : actor == typeof(Account) ? session.Account : session;
        return who ?? throw new Refusal(Refusal.NotAllowed);
    }

    public Body? Read(byte[] bytes)
    {
        try
        {
            return body == null ? null : Body.DeserializeRaw(bytes, body);
        }
        catch (Exception fault) when (fault is IOException or InvalidDataException or ArgumentException)
        {
            throw new Refusal(Refusal.Unreadable);
        }
    }

    /// <summary>What it returns is the response body, or a record to fill that from.</summary>
    public object? Run(object? who, Body? what)
    {
        object?[] arguments = actor == null ? [] : body == null ? [who] : [who, what];
        return method.Invoke(feature, BindingFlags.DoNotWrapExceptions, null, arguments, null);
    }
}
