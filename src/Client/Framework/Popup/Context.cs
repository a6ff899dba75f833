namespace DeepUI;

/// <summary>Where a request is inserted into a non-empty stack: at the bottom, below the top, or on top.</summary>
public enum Priority { Low, Normal, High }

public enum PopupOverlayType { None, Mask }

/// <summary>One request to show a popup, in the stack of its level.</summary>
public sealed class Context(Type classType, object? data, object[] args, int sortingLayerID, string key)
{
    public Type ClassType => classType;

    public string className => classType.Name;

    public object? Data { get; set; } = data;

    /// <summary>Arguments of a request created without data. The popup builds the data from them.</summary>
    public object[] mArgs => args;

    public string Key => key;

    internal bool RequiresAnswer { get; } = classType.IsAssignableTo(typeof(IRequiresAnswer));

    public int SortingLayerID => sortingLayerID;

    /// <summary>While the popup is loading or appearing, the earliest real time for another attempt to display it.</summary>
    public float WillShow { get; internal set; }

    /// <summary>Not 0 while the popup is being hidden. A further attempt to hide it completes that immediately.</summary>
    public float WillHide { get; internal set; }

    /// <summary>Whether the popup has already been opened for this request, so that displaying it again only re-shows it.</summary>
    public bool Exposure { get; internal set; }

    public void Refresh(object? newData) => Data = newData;
}
