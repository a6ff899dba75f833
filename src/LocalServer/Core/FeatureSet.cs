using System.Reflection;

namespace LocalServer;

/// <summary>
/// Finds the classes whose names end in "Feature" and calls their public methods according to the parameters: a player or session and a
/// request, or a player and an event. Web calls go to the method with the matching <see cref="RouteAttribute"/>. The constructor of a
/// feature may take the world, its tables and options, and other features.
/// </summary>
sealed class FeatureSet(World world)
{
    static readonly MethodInfo[] methods = [.. typeof(FeatureSet).Assembly.GetTypes()
        .Where(type => type is { IsClass: true, IsAbstract: false } && IsFeature(type))
        .OrderBy(type => type.Name, StringComparer.Ordinal)
        .SelectMany(type => type.GetMethods())];

    /// <summary>The method for each class of request. Creating this throws if there are two for the same class.</summary>
    static readonly Dictionary<Type, Handler> requests = methods
        .Where(method => IsRequest(Subject(method)))
        .ToDictionary(method => Subject(method)!, method => new Handler(method));

    static readonly ILookup<Type, MethodInfo> listeners = methods
        .Where(method => Subject(method)?.IsSubclassOf(typeof(PlayerEvent)) == true)
        .ToLookup(method => Subject(method)!);

    /// <summary>Longest paths first, so that the most specific route wins.</summary>
    static readonly Route[] routes = [.. methods
        .SelectMany(method => method.GetCustomAttributes<RouteAttribute>().Select(mark => new Route(mark.Path, mark.LargestBody, method)))
        .OrderByDescending(route => route.Path.Length)];

    /// <summary>The features created so far, and the other objects for constructors. Null marks a feature that is being created.</summary>
    readonly Dictionary<Type, object?> made = new()
    {
        [typeof(World)] = world,
        [typeof(TableSet)] = world.Tables,
        [typeof(ServerOptions)] = world.Options,
    };

    /// <summary>Returns the world's only instance of a feature, creating it on first use.</summary>
    public T Get<T>() where T : class => (T)Get(typeof(T));

    public object Get(Type feature)
    {
        if (made.TryGetValue(feature, out object? found))
            return found ?? throw new InvalidOperationException($"{feature.Name} depends on itself. Use an event in one direction.");
        if (!IsFeature(feature))
            throw new InvalidOperationException($"A feature can't request a {feature.Name}.");

        made[feature] = null;
        try
        {
            var constructor = feature.GetConstructors().Single();
            object[] needs = [.. constructor.GetParameters().Select(parameter => Get(parameter.ParameterType))];
            return made[feature] = constructor.Invoke(BindingFlags.DoNotWrapExceptions, null, needs, null);
        }
        catch
        {
            made.Remove(feature);
            throw;
        }
    }

    public static IEnumerable<Type> All => methods.Select(method => method.ReflectedType!).Distinct();

    /// <summary>Passes a request to the method that takes it. If the method returns a message, that is sent last.</summary>
    public void Handle(Session session, IMessage request)
    {
        if (!requests.TryGetValue(request.GetType(), out var handler)) return;
        if (handler.NeedsPlayer && session.Player == null) return;

        if (handler.Key is { } key && !session.Player!.IsOpen(key))
        {
            session.Send(OpensWithAttribute.RefusalOf(request));
            return;
        }

        object? asker = handler.NeedsPlayer ? session.Player : session;
        if (Call(handler.Method, asker, request) is IMessage answer) session.Send(answer);
    }

    /// <summary>Returns the size limit for request bodies at this path, in bytes. Can be called from any thread.</summary>
    public static int MaxBodySizeAt(string path) => FindRoute(path)?.LargestBody ?? RouteAttribute.DefaultMaxBodySize;

    static Route? FindRoute(string path) => Array.Find(routes, route => route.Serves(path));

    public WebAnswer Handle(WebCall call)
    {
        if (FindRoute(call.Path) is not { } route) return new WebAnswer(404);

        object? result = Call(route.Method, call);
        return result as WebAnswer ?? WebAnswer.Json(result);
    }

    public void Raise(Player player, PlayerEvent happening)
    {
        foreach (var listener in listeners[happening.GetType()]) Call(listener, player, happening);
    }

    object? Call(MethodInfo method, params object?[] arguments) =>
        method.Invoke(Get(method.ReflectedType!), BindingFlags.DoNotWrapExceptions, null, arguments, null);

    static bool IsRequest(Type? type) => type?.IsAssignableTo(typeof(IMessage)) == true && type.Name.EndsWith("Req");

    static bool IsFeature(Type type) => type.Name.EndsWith("Feature");

    /// <summary>Returns the type of the second parameter if there are two and the first is a player or session; otherwise null.</summary>
    static Type? Subject(MethodInfo method)
    {
        if (method.GetParameters() is not [var who, var what]) return null;

        bool isForSomebody = who.ParameterType == typeof(Player) || who.ParameterType == typeof(Session);
        return isForSomebody ? what.ParameterType : null;
    }

    /// <summary>A method that answers a request.</summary>
    sealed class Handler(MethodInfo method)
    {
        public MethodInfo Method => method;

        /// <summary>Whether the method is only called after login.</summary>
        public bool NeedsPlayer { get; } = method.GetParameters()[0].ParameterType == typeof(Player);

        /// <inheritdoc cref="OpensWithAttribute.KeyOf"/>
        public string? Key { get; } = OpensWithAttribute.KeyOf(method);
    }

    sealed record Route(string Path, int LargestBody, MethodInfo Method)
    {
        public bool Serves(string path) => path == Path || Path.EndsWith('/') && path.StartsWith(Path, StringComparison.Ordinal);
    }
}
