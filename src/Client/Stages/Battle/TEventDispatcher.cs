namespace Dizi.Game.Event;

/// <summary>The arguments object is reused after the call. A listener may keep its data, but not the object itself.</summary>
public delegate void OnXEventDelegate(object sender, XEventArgs data);

/// <summary>Fires the named events of an object in the battle.</summary>
public class TEventDispatcher
{
    public const string EVENT_TYPE_COMPLETE = "EVENT_TYPE_COMPLETE";

    public event OnXEventDelegate? eventListener;

    public void DispatchEvent(string eventName, object? data)
    {
        if (eventListener is not { } listeners) return;

        var args = SkelnPool<XEventArgs>.Get();
        args.set(eventName, data);
        listeners(this, args);
        args.set("", null);
        SkelnPool<XEventArgs>.Release(args);
    }
}

public sealed class XEventArgs : EventArgs
{
    public string name { get; private set; } = "";
    public object? data { get; private set; }

    public void set(string eventName, object? eventData)
    {
        name = eventName;
        data = eventData;
    }
}
