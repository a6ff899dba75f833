namespace DeepUI;

/// <summary>Names the template of a popup, such as "Hero/UIHeroMain".</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class PopupAttribute(string assetPath = "", bool autoReference = true, bool autoListen = true) : Attribute
{
    public string AssetPath => assetPath;

    /// <summary>The level on which the popup opens if only its class is given, as in tables.</summary>
    public UIWidgetType Level { get; set; }

    /// <summary>Whether the panel announces news. While dialogs are open, it is shown as a dialog, since they would hide a panel.</summary>
    public bool IsNews { get; set; }

    /// <summary>Whether the popup is loaded synchronously, so that it appears in the same frame as the list beside it.</summary>
    public bool LoadSynchronously { get; set; }

    /// <summary>Whether the <see cref="PopupFieldAttribute"/> fields are filled.</summary>
    public bool AutoReference => autoReference;

    /// <summary>Whether the <see cref="PopupEventAttribute"/> methods are registered for their events.</summary>
    public bool AutoListen => autoListen;
}

/// <summary>
/// Fills a field of a popup, window or widget with the node at a path, with that node's component of the field's type, or with a new widget
/// of that type. If a mandatory node is missing, the window doesn't open. An optional field stays null.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public class PopupFieldAttribute(string path, bool mandatory = true) : Attribute
{
    public string Path => path;

    public bool Mandatory => mandatory;
}

/// <summary>A text field with a fixed caption.</summary>
public sealed class PopupTextAttribute(string path, string key, bool mandatory = true) : PopupFieldAttribute(path, mandatory)
{
    public string Key => key;
}

/// <summary>
/// Calls the method for an event while its window is open. Widgets other than a <see cref="WindowPart"/> receive events until they are
/// destroyed. The method may take all of the event's arguments, only the first ones, or none.
/// </summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class PopupEventAttribute(TEventType eventType) : Attribute
{
    public TEventType EventType => eventType;
}

/// <summary>Closes the popup, covered or not, when one of these events makes it obsolete.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class CloseOnAttribute(params TEventType[] events) : Attribute
{
    public IReadOnlyList<TEventType> Events => events;
}

/// <summary>Thrown if a template lacks a node or component that its class declares. The message names the class and the path.</summary>
public sealed class TemplateMismatchException(string message) : Exception(message);
