namespace GameEngine;

public abstract class Action : AllocatedObject
{
    public abstract void start();
}

/// <summary>Base class of commands that the engine only declares, for games to implement.</summary>
public abstract class HostAction : Action
{
    public override void start() { }
}

public class ActionAI : HostAction;

public class ActionAnimation : HostAction;

public class ActionEnvironment : HostAction;

public enum ActionObjectType
{
    AO_CreateNpc, AO_DestroyNpc, AO_CreateItem, AO_DestroyItem, AO_CreateSceneObject, AO_DestroySceneObject,
    AO_CreateMissle, AO_DestroyMissle, AO_DisableItem, AO_EnableItem,
}

/// <summary>Enables or disables the use of all items. Every type except <see cref="ActionObjectType.AO_EnableItem"/> disables it.</summary>
public sealed class ActionObject(ActionObjectType t, SceneObject? obj) : Action
{
    public SceneObject? getObject() => obj;

    public override void start()
    {
        if (Enum.IsDefined(t)) Item.setEnable(t == ActionObjectType.AO_EnableItem);
    }
}

public sealed class ActionTrigger(Trigger? t) : Action
{
    public override void start() => t?.touch();
}
