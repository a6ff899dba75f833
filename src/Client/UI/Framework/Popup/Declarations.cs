using System.Reflection;

namespace DeepUI;

/// <summary>What a window class and its bases declare by attributes, read once for each class.</summary>
sealed class Declarations
{
    const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    static readonly Dictionary<Type, Declarations> Known = [];

    readonly Type type;
    readonly List<(FieldInfo Field, PopupFieldAttribute Node)> fields = [];
    readonly Dictionary<TEventType, MethodInfo> events = [];

    Declarations(Type type)
    {
        this.type = type;
        Popup = type.GetCustomAttribute<PopupAttribute>();
        IsLater = type.IsDefined(typeof(LaterAttribute), inherit: false);
        for (var level = type; level != null; level = level.BaseType)
        {
            foreach (var field in level.GetFields(Own))
                if (field.GetCustomAttribute<PopupFieldAttribute>() is { } node) fields.Add((field, node));

            foreach (var method in level.GetMethods(Own))
            foreach (var heard in method.GetCustomAttributes<PopupEventAttribute>(inherit: false))
                if (!events.TryAdd(heard.EventType, method))
                    throw new InvalidOperationException($"{type.Name} has two methods for the event {heard.EventType}");
        }
    }

    public PopupAttribute? Popup { get; }

    /// <summary>The window belongs to an area that isn't built yet.</summary>
    public bool IsLater { get; }

    public static Declarations Of(Type type) => Known.TryGetValue(type, out var known) ? known : Known[type] = new(type);

    /// <summary>Logs why a window couldn't be set up, in one line where its template is at fault.</summary>
    public static void Report(object window, Exception error)
    {
        if (error is TemplateMismatchException)
            D.Error(error.Message);
        else
            D.Error($"{window.GetType().Name}: {error.Message}\n{error.StackTrace}");
    }

    public void BindFields(object owner, SceneObject root)
    {
        foreach (var (field, declared) in fields)
        {
            var node = root.FindChild(declared.Path);
            EngineObject? found = field.FieldType == typeof(SceneObject) ? node : node.Alive?.Find(field.FieldType);
            if (found != null)
            {
                field.SetValue(owner, found);
                if (declared is PopupTextAttribute caption) (found as Text).Alive?.Value = LocalizationMgr.Get(caption.Key);
            }
            else if (declared.Mandatory)
            {
                throw new TemplateMismatchException(node == null
                    ? $"{type.Name} Missing Mandatory Path {declared.Path}"
                    : $"{type.Name} Missing Component {field.FieldType.Name} Path {declared.Path}");
            }
        }
    }

    public (TEventType Type, Action<object[]> Handler)[] BindEvents(object owner) =>
        [.. events.Select(pair => (pair.Key, Handler(owner, pair.Value)))];

    static Action<object[]> Handler(object owner, MethodInfo method)
    {
        if (method.GetParameters().Length > 0) return method.CreateDelegate<Action<object[]>>(owner);

        var call = method.CreateDelegate<Action>(owner);
        return _ => call();
    }
}
