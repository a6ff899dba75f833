namespace GameEngine;

/// <summary>
/// A badge that is shown while one of its triggers is active or one of its children is lit. A dot without triggers has no badge; it only
/// lights up its parent.
/// </summary>
public sealed class RedPoint(string name) : Node(name)
{
    readonly List<TriggerUI> triggerList = [];
    DataRedPoint? data;
    object? subject;
    bool isLit;

    public void setData(DataRedPoint? data)
    {
        if (data == null) return;

        this.data = data;
        foreach (var group in data.getConditionGroups())
        {
            if (TriggerManager.getSingletonPtr().createTrigger(TriggerUIFactory.FACTORY_TYPE_NAME, 0) is not TriggerUI trigger)
                continue;

            trigger.getConditionList().AddRange(group.list);
            trigger.setUIName(data.getUIName());
            trigger.setData(data);
            triggerList.Add(trigger);
        }
    }

    /// <summary>Searches all descendants.</summary>
    public RedPoint? find(uint id) =>
        mChildren.GetValueOrDefault($"{id}") as RedPoint
            ?? children().Select(child => child.find(id)).FirstOrDefault(found => found != null);

    /// <summary>
    /// Tests the conditions for the local player. If a window name is given, a root only tests the triggers of that window. Its descendants
    /// always test all of theirs.
    /// </summary>
    public void touch(string? uiName)
    {
        var player = Engine.getSingletonPtr().getOwnerPlayer();
        bool all = string.IsNullOrEmpty(uiName) || getParent() != null;
        bool lit = false;
        foreach (var trigger in triggerList)
        {
            var conditions = trigger.getConditionList();
            if (conditions.Count > 0 && (all || uiName == trigger.getUIName()))
            {
                foreach (var condition in conditions) condition.setCharacter(player);
                trigger.touch();
            }

            lit |= trigger.IsActive();
        }

        isLit = touchChildren(uiName) || lit;
        if (isLit && triggerList.Count > 0)
            createObject();
        else
            destroyObject();
    }

    /// <summary>Tests all children. Returns whether any of them is lit.</summary>
    public bool touchChildren(string? uiName)
    {
        bool lit = false;
        for (int i = 0; i < mChildren.Count; i++)
        {
            if (mChildren.GetAt(i).Value is not RedPoint child) continue;

            child.touch(uiName);
            lit |= child.isLit;
        }

        return lit;
    }

    public override void destroy()
    {
        foreach (var child in children().ToArray()) child.destroy();
        foreach (var trigger in triggerList) TriggerManager.getSingletonPtr().destroyTrigger(trigger);
        triggerList.Clear();
        destroyObject();
        base.destroy();
    }

    protected override Node createChildImpl(string name) => new RedPoint(name);

    IEnumerable<RedPoint> children() => mChildren.Values.OfType<RedPoint>();

    // Called every time a lit dot is touched, since the window may only open later, or may have been destroyed and recreated.
    void createObject()
    {
        if (Engine.platform.isAlive(subject)) return;

        var manager = RedPointManager.getSingletonPtr();
        if (manager.getResource() is not { } template || manager.findObject(data!) is not { } parent) return;

        subject = Engine.platform.createObject(template, new Vector3(data!.getOffset(), 0), Quaternion.Identity, parent);
        LogManager.write($"Create red point: {getName()}");
    }

    void destroyObject()
    {
        if (subject == null) return;

        Engine.platform.destroyObject(subject, 0);
        subject = null;
        LogManager.write($"Destroy red point: {getName()}");
    }
}
