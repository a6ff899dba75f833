using System.Reflection;

namespace LocalServer;

/// <summary>
/// Finds the classes whose names end in "Feature" and calls their public methods by what they take: a player or session and a request,
/// a player and an event, or a web call. A feature's constructor may ask for the world, its tables and options, and other features.
/// </summary>
sealed class FeatureSet(World world)
{
    static readonly MethodInfo[] Methods = [.. typeof(FeatureSet).Assembly.GetTypes()
        .Where(type => type is { IsClass: true, IsAbstract: false } && IsFeature(type))
        .OrderBy(type => type.Name, StringComparer.Ordinal)
        .SelectMany(type => type.GetMethods())];

    /// <summary>Two methods for one request class stop the server's start.</summary>
    static readonly Dictionary<Type, (MethodInfo Method, bool NeedsPlayer, string? Key)> Requests = Methods
        .Where(method => IsRequest(Subject(method)))
        .ToDictionary(
            method => Subject(method)!,
            method => (method, method.GetParameters()[0].ParameterType == typeof(Player), OpensWithAttribute.KeyOf(method)));

    static readonly ILookup<Type, MethodInfo> Listeners = Methods
        .Where(method => Subject(method)?.IsSubclassOf(typeof(PlayerEvent)) == true)
        .ToLookup(method => Subject(method)!);

    static readonly (string Path, MethodInfo Method, int LargestBody)[] Routes = [.. Methods
        .SelectMany(method => method.GetCustomAttributes<RouteAttribute>().Select(route => (route.Path, method, route.LargestBody)))
        .OrderByDescending(route => route.Path.Length)];

    readonly Dictionary<Type, object?> made = new()
    {
        [typeof(World)] = world,
        [typeof(TableSet)] = world.Tables,
        [typeof(ServerOptions)] = world.Options,
    };

    /// <summary>The world's one instance of a feature, made at its first use.</summary>
    public T Get<T>() where T : class => (T)Get(typeof(T));

    public object Get(Type feature)
    {
        if (made.TryGetValue(feature, out object? found))
            return found ?? throw new InvalidOperationException($"{feature.Name} needs itself to be made. Let one side raise an event.");
        if (!IsFeature(feature))
            throw new InvalidOperationException($"A feature can't ask for a {feature.Name}.");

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

    public static IEnumerable<Type> All => Methods.Select(method => method.ReflectedType!).Distinct();

    /// <summary>A message that the method returns is sent last.</summary>
    public void Handle(Session session, IMessage request)
    {
        if (!Requests.TryGetValue(request.GetType(), out var handler) || handler.NeedsPlayer && session.Player == null)
            return;

        if (handler.Key is { } key && !session.Player!.IsOpen(key))
        {
            session.Send(OpensWithAttribute.RefusalOf(request));
            return;
        }

        if (Call(handler.Method, handler.NeedsPlayer ? session.Player : session, request) is IMessage answer)
            session.Send(answer);
    }

    /// <summary>In bytes. Any thread.</summary>
    public static int LargestBodyAt(string path) =>
        FindRoute(path) is { Method: not null } route ? route.LargestBody : RouteAttribute.PlainBody;

    static (string Path, MethodInfo Method, int LargestBody) FindRoute(string path) => Routes.FirstOrDefault(route =>
        route.Path == path || route.Path.EndsWith('/') && path.StartsWith(route.Path, StringComparison.Ordinal));

    public WebAnswer Handle(WebCall call)
    {
        var route = FindRoute(call.Path);
        if (route.Method == null) return new WebAnswer(404);

        object? result = Call(route.Method, call);
        return result as WebAnswer ?? WebAnswer.Json(result);
    }

    public void Raise(Player player, PlayerEvent happening)
    {
        foreach (var listener in Listeners[happening.GetType()]) Call(listener, player, happening);
    }

    object? Call(MethodInfo method, params object?[] arguments) =>
        method.Invoke(Get(method.ReflectedType!), BindingFlags.DoNotWrapExceptions, null, arguments, null);

    static bool IsRequest(Type? type) => type?.IsAssignableTo(typeof(IMessage)) == true && type.Name.EndsWith("Req");

    static bool IsFeature(Type type) => type.Name.EndsWith("Feature");

    /// <summary>The second of two parameters, where the first is a player or a session.</summary>
    static Type? Subject(MethodInfo method)
    {
        if (method.GetParameters() is not [var who, var what]) return null;

        bool isForSomebody = who.ParameterType == typeof(Player) || who.ParameterType == typeof(Session);
        return isForSomebody ? what.ParameterType : null;
    }
}
