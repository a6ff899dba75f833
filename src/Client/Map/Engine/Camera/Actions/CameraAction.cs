namespace Skeln.Map;

[Flags]
public enum CameraMoveAxis { None, Horizontal, Vertical, All }

/// <summary>The kinds of actions. Their numbers are the order in which they run.</summary>
public enum CameraActionType
{
    CurveZoom = 1,
    MoveToTarget = 100,
    MoveToTargetRev = 200,
    MoveToTargetStraight = 300,
    MoveToTargetInstantly = 400,
    MayaZoom = 500,
    Scroll = 600,
    Drag = 700,
    Zoom = 800,
    FollowTarget = 900,
    ChangeCameraHeight = 1000,
    AutoUpdateHeight = 1100,
    CollisionResolve = 1200,
    CollisionCheck = 1300,
    KeyboardMovement = 1400,
    Shake = 1500,
}

/// <summary>
/// One way of moving the camera. All run once a frame, in order; while one is enabled it says where the camera goes next, starting from
/// what those before it have said.
/// </summary>
public abstract class CameraAction(CameraActionType updateOrder)
{
    public CameraActionType updateOrder { get; set; } = updateOrder;

    /// <summary>Whether the map is told of its moves.</summary>
    public bool affectViewCenter { get; set; } = true;

    /// <summary>An earlier action that owns one of these axes finishes this one.</summary>
    public CameraMoveAxis moveAxis { get; set; } = CameraMoveAxis.All;

    /// <summary>The axes that it claims while it is enabled.</summary>
    public CameraMoveAxis ownAxis { get; set; } = CameraMoveAxis.All;

    /// <summary>No earlier action finishes it.</summary>
    public bool ignoreAxis { get; set; }

    /// <summary>Makes the actions after this one miss one update.</summary>
    public bool blockOtherActions { get; set; }

    /// <summary>Called with the kind of a later action that has taken the camera over.</summary>
    public Action<CameraActionType>? interrupedCallback { get; set; }

    public Action? finishedCallback { get; set; }

    /// <summary>Whether it moves the camera. Switching it off is a pause, not an end.</summary>
    public bool enabled
    {
        get;
        set
        {
            field = value;
            if (value) finished = false;
        }
    }

    public bool isFinished
    {
        get => finished;
        set
        {
            enabled = !value;
            finished = value;
        }
    }

    /// <summary>Whether the player's gestures count. Switching it off ends a running one without calling back.</summary>
    public bool on
    {
        get;
        set
        {
            field = value;
            if (!value) isFinished = true;
        }
    } = true;

    bool finished = true;

    public virtual void OnDestroy() { }
    public virtual void OnCameraSettingChange(MapCameraSetting newSetting) { }

    /// <summary>Looks at input and time, and enables or finishes itself.</summary>
    public abstract void Update(Vector3 currentCameraPos);

    /// <summary>Asked only while it is enabled, right after its update.</summary>
    public abstract Vector3 GetTargetPosition();

    public virtual void PostUpdate() { }

    public void OnFinish()
    {
        finishedCallback?.Invoke();
        OnFinishImpl();
    }

    public void OnInterrupted(CameraActionType type) => interrupedCallback?.Invoke(type);

    protected virtual void OnFinishImpl() { }
}

public sealed class ComapreCameraAction : IComparer<CameraAction>
{
    public int Compare(CameraAction? a, CameraAction? b) => (int)a!.updateOrder - (int)b!.updateOrder;
}

/// <summary>The actions that move one thing, in their order.</summary>
sealed class CameraActionList
{
    static readonly ComapreCameraAction order = new();

    readonly List<CameraAction> actions = [];

    /// <summary>Keeps only the first of each class.</summary>
    public void Add(CameraAction action)
    {
        if (actions.Exists(other => other.GetType() == action.GetType())) return;

        actions.Add(action);
        actions.Sort(order);
    }

    /// <summary>Finds the action of exactly that class.</summary>
    public T? Find<T>() where T : CameraAction
    {
        foreach (var action in actions)
            if (action.GetType() == typeof(T)) return (T)action;

        return null;
    }

    public CameraAction? Find(CameraActionType type)
    {
        foreach (var action in actions)
            if (action.updateOrder == type) return action;

        return null;
    }

    public void TellOfSetting(MapCameraSetting setting)
    {
        foreach (var action in actions) action.OnCameraSettingChange(setting);
    }

    public void Clear()
    {
        foreach (var action in actions) action.OnDestroy();
        actions.Clear();
    }

    /// <summary>Runs one update; false when nothing moved.</summary>
    public bool Run(ref Vector3 position, out bool affectViewCenter)
    {
        CameraAction? leader = null;
        var owned = CameraMoveAxis.None;
        affectViewCenter = false;

        // By index: a callback may add actions.
        for (int i = 0; i < actions.Count; i++)
        {
            var action = actions[i];
            bool wasEnabled = action.enabled;
            action.Update(position);

            if (action.enabled)
            {
                leader?.OnInterrupted(action.updateOrder);
                leader = action;
                position = action.GetTargetPosition();
                owned |= action.ownAxis;
                affectViewCenter |= action.affectViewCenter;
                FinishAfter(i, owned);
            }

            action.PostUpdate();
            if (wasEnabled && action.isFinished) action.OnFinish();
            if (!action.blockOtherActions) continue;

            action.blockOtherActions = false;
            break;
        }

        return leader != null;
    }

    void FinishAfter(int index, CameraMoveAxis owned)
    {
        for (int i = index + 1; i < actions.Count; i++)
        {
            var rival = actions[i];
            if (rival.ignoreAxis || (rival.moveAxis & owned) == 0) continue;

            bool wasEnabled = rival.enabled;
            rival.isFinished = true;
            if (wasEnabled) rival.OnFinish();
        }
    }
}
