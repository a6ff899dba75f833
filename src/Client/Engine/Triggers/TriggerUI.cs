/*
 * Ties a trigger to a window by name, and keeps a handler and an operation for it. Naming the
 * window also hands the trigger to the platform, so whatever that step should find on the trigger
 * has to be set before the name.
 */
namespace GameEngine;

public enum UIOperation { UI_IO, UI_ENABLE, UI_DISABLE }

public class UIHandler : AllocatedObject;

public sealed class TriggerUIInfo : TriggerInfo
{
    public int propertyId;
}

/// <summary>A trigger that belongs to a window. Red dots select their triggers by the window's name.</summary>
public sealed class TriggerUI(ulong id) : Trigger(id, TriggerUIFactory.FACTORY_TYPE_NAME)
{
    string? uiName;
    UIOperation operation;
    UIHandler? ui;

    public string? getUIName() => uiName;

    /// <summary>An empty name is ignored.</summary>
    public void setUIName(string? name)
    {
        if (string.IsNullOrEmpty(name)) return;

        uiName = name;
        // Comes after the assignment so that the platform sees the new name. It runs again each
        // time a name is set, even the same one.
        Engine.platform.initTrigger(this);
    }

    public UIHandler? getUIHandler() => ui;
    public void setUIHandler(UIHandler? handler) => ui = handler;
    public UIOperation getUIOperation() => operation;
    public void setUIOperation(UIOperation operation) => this.operation = operation;

    public override void destroy()
    {
        ui = null;
        base.destroy();
    }
}

public sealed class TriggerUIFactory() : Factory(FACTORY_TYPE_NAME, id => new TriggerUI(id))
{
    public const string FACTORY_TYPE_NAME = "UI";
}
