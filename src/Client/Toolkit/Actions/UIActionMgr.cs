namespace Skeln;

/// <summary>
/// Advances the running actions once a frame. An action is adopted by the update after it was run; until then
/// pausing and removing by target pass it by, so "remove all, then run" keeps the new one.
/// </summary>
public static class UIActionMgr
{
    static readonly List<UIAction> actionReadyList = [], actionList = [];

    public static void Init()
    {
        actionReadyList.Clear();
        actionList.Clear();
    }

    /// <summary>Starts the action at once; nothing happens for a missing target.</summary>
    public static void RunAction(SceneObject? target, UIAction action)
    {
        if (target == null) return;

        action.StartWithSceneObject(target);
        actionReadyList.Add(action);
    }

    /// <summary>Stops the action where it stands. Safe at any time, from inside an action too.</summary>
    public static void RemoveAction(UIAction? action) => action?.Stop();

    public static void RemoveTargetAllAction(SceneObject? target) => ForEachOn(target, action => action.Stop());

    public static void PauseAction(SceneObject target) => ForEachOn(target, action => action.SetPause(true));

    public static void ContinueAction(SceneObject target) => ForEachOn(target, action => action.SetPause(false));

    public static void Update()
    {
        actionList.AddRange(actionReadyList);
        actionReadyList.Clear();

        // By index: a callback may restart the game, which empties the list.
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
