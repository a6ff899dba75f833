using System.Reflection;

namespace DeepUI;

/// <summary>The attributes of a window or widget class and its members, read once per class.</summary>
sealed class Declarations
{
    const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    static readonly Dictionary<Type, Declarations> known = [];

    readonly Type type;
    readonly List<BoundField> fields = [];
    readonly Dictionary<TEventType, MethodInfo> events = [];

    Declarations(Type type)
    {
        this.type = type;
        Popup = type.GetCustomAttribute<PopupAttribute>();
        Lists = type.GetCustomAttribute<BesideAttribute>()?.Lists ?? [];
        ClosingEvents = type.GetCustomAttribute<CloseOnAttribute>()?.Events ?? [];
        for (var level = type; level != null; level = level.BaseType)
        {
            ReadFields(level);
            ReadEvents(level);
        }
    }

    public PopupAttribute? Popup { get; }

    /// <summary>The lists that the window can stand beside.</summary>
    public IReadOnlyList<Type> Lists { get; }

    /// <summary>The events that close it.</summary>
    public IReadOnlyList<TEventType> ClosingEvents { get; }

    public static Declarations Of(Type type) => known.GetOrAdd(type, static type => new(type));

    /// <summary>Logs an exception from a window: in one line if its template is at fault, otherwise with the stack trace.</summary>
    public static void Report(object window, Exception error)
    {
        if (error is TemplateMismatchException)
            D.Error(error.Message);
        else
            D.Error($"{window.GetType().Name}: {error.Message}\n{error.StackTrace}");
    }

    public void BindFields(object owner, SceneObject root)
    {
        foreach (var bound in fields)
        {
            var node = root.FindChild(bound.Node.Path);
            if (node != null && bound.Fill(owner, node)) continue;
            if (!bound.Node.Mandatory) continue;

            throw new TemplateMismatchException(node == null
                ? $"{type.Name} Missing Mandatory Path {bound.Node.Path}"
                : $"{type.Name} Missing Component {bound.Field.FieldType.Name} Path {bound.Node.Path}");
        }
    }

    /// <summary>Returns the widgets that <see cref="BindFields"/> has created.</summary>
    public IEnumerable<UIWidgetBase> WidgetsOf(object owner) =>
        fields.Where(bound => bound.CreateWidget != null).Select(bound => bound.Field.GetValue(owner)).OfType<UIWidgetBase>();

    public void DestroyWidgets(object owner)
    {
        foreach (var widget in WidgetsOf(owner)) widget.Destroy();
    }

    public (TEventType Type, Delegate Handler)[] BindEvents(object owner) =>
        [.. events.Select(entry => (entry.Key, HandlerOf(entry.Value, owner)))];

    void ReadFields(Type level)
    {
        foreach (var field in level.GetFields(Own))
        {
            if (field.GetCustomAttribute<PopupFieldAttribute>() is { } node)
                fields.Add(new(field, node, ConstructorOf(field.FieldType)));
        }
    }

    void ReadEvents(Type level)
    {
        foreach (var method in level.GetMethods(Own | BindingFlags.Static))
        {
            foreach (var attribute in method.GetCustomAttributes<PopupEventAttribute>(inherit: false))
            {
                if (!events.TryAdd(attribute.EventType, method))
                    throw new InvalidOperationException($"{type.Name} has two methods for the event {attribute.EventType}");
            }
        }
    }

    static Delegate HandlerOf(MethodInfo method, object owner) => method.CreateDelegate(ActionOf(method), method.IsStatic ? null : owner);

    static Type ActionOf(MethodInfo method)
    {
        Type[] parameterTypes = [.. method.GetParameters().Select(parameter => parameter.ParameterType)];
        return parameterTypes.Length switch
        {
            0 => typeof(Action),
            1 => typeof(Action<>).MakeGenericType(parameterTypes),
            2 => typeof(Action<,>).MakeGenericType(parameterTypes),
            3 => typeof(Action<,,>).MakeGenericType(parameterTypes),
            _ => typeof(Action<,,,>).MakeGenericType(parameterTypes),
        };
    }

    /// <summary>
    /// Returns the widget's constructor; null for engine objects and interfaces, which are looked up on the node instead of created.
    /// </summary>
    static ConstructorInvoker? ConstructorOf(Type field)
    {
        if (field.IsInterface || typeof(EngineObject).IsAssignableFrom(field)) return null;

        var maker = field.GetConstructor([typeof(SceneObject)])
            ?? throw new InvalidOperationException(
                $"Fields can't have the type {field.Name}, because it has no constructor that takes only a node");
        return ConstructorInvoker.Create(maker);
    }

    sealed record BoundField(FieldInfo Field, PopupFieldAttribute Node, ConstructorInvoker? CreateWidget)
    {
        /// <summary>Sets the field. Returns false if the node lacks the component.</summary>
        public bool Fill(object owner, SceneObject node)
        {
            if (CreateWidget != null && Field.GetValue(owner) is UIWidgetBase widget)
            {
                widget.OnChangeRoot(node);
                return true;
            }

            object? value = CreateWidget != null ? CreateWidget.Invoke(node) : FindOn(node);
            if (value == null) return false;

            Field.SetValue(owner, value);
            if (Node is PopupTextAttribute caption && value is Text text)
                text.Value = LocalizationMgr.Get(caption.Key);
            return true;
        }

        object? FindOn(SceneObject node) => Field.FieldType == typeof(SceneObject) ? node : node.Find(Field.FieldType);
    }
}
