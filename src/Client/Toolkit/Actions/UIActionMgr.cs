namespace Skeln;

/// <summary>
/// Advances the running actions once per frame. A new action is only added to the list by the next update. Until then, pausing or removing
/// actions by target doesn't affect it, so one that is run just before "remove all" keeps running.
/// </summary>
public static class UIActionMgr
{
    static readonly List<UIAction> actionReadyList = [], actionList = [];

    public static void Init()
    {
        actionReadyList.Clear();
        actionList.Clear();
    }

    /// <summary>Starts the action immediately. Does nothing if the target is missing.</summary>
    public static void RunAction(SceneObject? target, UIAction action)
    {
        if (target == null) return;

        action.StartWithSceneObject(target);
        actionReadyList.Add(action);
    }

    /// <summary>Stops the action in its current state. Can be called at any time, even from inside an action.</summary>
    public static void RemoveAction(UIAction? action) => action?.Stop();

    public static void RemoveTargetAllAction(SceneObject? target) => ForEachOn(target, action => action.Stop());

    public static void PauseAction(SceneObject target) => ForEachOn(target, action => action.SetPause(true));

    public static void ContinueAction(SceneObject target) => ForEachOn(target, action => action.SetPause(false));

    public static void Update()
    {
        actionList.AddRange(actionReadyList);
        actionReadyList.Clear();

        for (int i = 0; i < actionList.Count; i++) Step(actionList[i]);
        actionList.RemoveAll(action => action.IsEnd() || action.GetTarget() == null);
    }

    static void Step(UIAction action)
    {
        try
        {
            action.Update(action.GetDeltaTime());
        }
        catch (Exception e)
        {
            D.Error(e);
        }
    }

    static void ForEachOn(SceneObject? target, Action<UIAction> change)
    {
        foreach (var action in actionList)
            if (ReferenceEquals(action.GetTarget(), target)) change(action);
    }
}
