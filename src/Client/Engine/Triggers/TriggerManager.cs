namespace GameEngine;

/// <summary>Makes triggers by the name of their kind and owns them. The level kind has to be added by a game that uses it.</summary>
public sealed class TriggerManager : Singleton<TriggerManager>
{
    readonly Dictionary<ulong, Trigger> mTriggers = [];
    readonly Creator mCreator = new(new TriggerUIFactory(), new TriggerCharacterFactory(), new TriggerSphereFactory(), new TriggerBoxFactory());
    readonly Id mIdGenerator = new(100);

    public Trigger? createTrigger(string type, uint localId) => createTrigger(mIdGenerator.generateNewId(), type, localId);

    public Trigger? createTrigger(ulong id, string type, uint localId)
    {
        if (mCreator.getFactory(type) is not { } factory) return null;

        if (mTriggers.ContainsKey(id))
        {
            LogManager.writeError($"A trigger of id '{id}' already exists.", "TriggerManager::createTrigger");
            return null;
        }

        var trigger = (Trigger)factory.createInstance(id, null)!;
        trigger.setLocalId(localId);
        return mTriggers[id] = trigger;
    }

    public void destroyTrigger(Trigger trigger) => destroyTrigger(trigger.getId());

    public void destroyTrigger(ulong id)
    {
        if (getTrigger(id) is not { } trigger || mCreator.getFactory(trigger.getType()) is not { } factory) return;

        mTriggers.Remove(id);
        factory.destroyInstance(trigger);
    }

    public void removeAllTrigger()
    {
        foreach (var trigger in mTriggers.Values) trigger.destroy();
        mTriggers.Clear();
    }

    public Trigger? getTrigger(ulong id) => mTriggers.GetValueOrDefault(id);
    public Trigger? getTriggerByDataId(uint dataId) => mTriggers.Values.FirstOrDefault(trigger => trigger.getLocalId() == dataId);
    public Dictionary<ulong, Trigger> getTriggerList() => mTriggers;
    public Creator getCreator() => mCreator;

    public override void destroy()
    {
        removeAllTrigger();
        mCreator.destroy();
        base.destroy();
    }
}
