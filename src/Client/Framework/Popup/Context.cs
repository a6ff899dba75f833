namespace DeepUI;

/// <summary>Where a request enters a stack that isn't empty: at the bottom, under the top, or on top.</summary>
public enum Priority { Low, Normal, High }

public enum PopupOverlayType { None, Mask }

/// <summary>One request to show a popup. It lives in its level's stack until it is closed.</summary>
public sealed class Context(Type classType, object? data, object[] args, int sortingLayerID, string key)
{
    public Type ClassType => classType;

    public string className => classType.Name;

    public object? Data { get; set; } = data;

    /// <summary>The arguments of a request made by class, from which the popup builds its data.</summary>
    public object[] mArgs => args;

    public string Key => key;

    internal bool MustBeAnswered { get; } = classType.IsAssignableTo(typeof(IMustBeAnswered));

    public int SortingLayerID => sortingLayerID;

    /// <summary>While the request is being displayed, the real time until which it isn't displayed again; else 0.</summary>
    public float WillShow { get; internal set; }

    /// <summary>While the request is being hidden, the real time until which it isn't hidden again; else 0.</summary>
    public float WillHide { get; internal set; }

    /// <summary>Whether the popup has been opened once, so that each further display is a re-show.</summary>
    public bool Exposure { get; internal set; }

    public void Refresh(object? newData) => Data = newData;
}
