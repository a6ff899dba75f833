namespace Skeln.Map;

/// <summary>The actions that move one object, in the order in which they run.</summary>
sealed class CameraActionList
{
    static readonly ComapreCameraAction order = new();

    readonly List<CameraAction> actions = [];

    /// <summary>Does nothing if there is already an action of the same class.</summary>
    public void Add(CameraAction action)
    {
        if (actions.Exists(other => other.GetType() == action.GetType())) return;

        actions.Add(action);
        actions.Sort(order);
    }

    /// <summary>Finds the action of exactly this class, not of a derived one.</summary>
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

    public void NotifySettingChange(MapCameraSetting setting)
    {
        foreach (var action in actions) action.OnCameraSettingChange(setting);
    }

    public void Clear()
    {
        foreach (var action in actions) action.OnDestroy();
        actions.Clear();
    }

    /// <summary>Runs one update. Returns whether any action was enabled.</summary>
    public bool Run(ref Vector3 position, out bool affectViewCenter)
    {
        CameraAction? lastEnabled = null;
        var owned = CameraMoveAxis.None;
        affectViewCenter = false;

        // Loops by index, because callbacks may add actions.
        for (int i = 0; i < actions.Count; i++)
        {
            var action = actions[i];
            bool wasEnabled = action.enabled;
            action.Update(position);

            if (action.enabled)
            {
                lastEnabled?.OnInterrupted(action.updateOrder);
                lastEnabled = action;
                position = action.GetTargetPosition();
                owned |= action.ownAxis;
                affectViewCenter |= action.affectViewCenter;
                EndConflictingActions(i, owned);
            }

            action.PostUpdate();
            if (wasEnabled && action.isFinished) action.OnFinish();
            if (!action.blockOtherActions) continue;

            action.blockOtherActions = false;
            break;
        }

        return lastEnabled != null;
    }

    void EndConflictingActions(int index, CameraMoveAxis owned)
    {
        for (int i = index + 1; i < actions.Count; i++)
        {
            var rival = actions[i];
            if (!rival.ignoreAxis && (rival.moveAxis & owned) != 0) rival.End();
        }
    }
}

public sealed class ComapreCameraAction : IComparer<CameraAction>
{
    public int Compare(CameraAction? a, CameraAction? b) => (int)a!.updateOrder - (int)b!.updateOrder;
}
