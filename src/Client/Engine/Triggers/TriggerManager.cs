/*
 * Keeps triggers in a dictionary by id and builds them through the factory registered for their
 * type. A new trigger is added only once it has its local id, and a destroyed one is taken out
 * before its factory gets it back. On shutdown, the triggers are destroyed before the creator.
 */
namespace GameEngine;

/// <summary>Creates triggers by the name of their type, and owns them. Games that use level triggers have to register that type.</summary>
public sealed class TriggerManager : Singleton<TriggerManager>
{
    readonly Dictionary<ulong, Trigger> triggers = [];
    readonly Creator creator = new(
        new TriggerUIFactory(), new TriggerCharacterFactory(), new TriggerSphereFactory(), new TriggerBoxFactory());
    /// <summary>
    /// Generated ids run from 100 upwards, so callers who choose ids themselves can avoid a clash
    /// by staying below 100.
    /// </summary>
    readonly Id idGenerator = new(100);

    public Trigger? createTrigger(string type, uint localId) => createTrigger(idGenerator.generateNewId(), type, localId);

    public Trigger? createTrigger(ulong id, string type, uint localId)
    {
        // Null means that the type isn't registered or that the id is taken, so callers have to
        // check the result.
        if (creator.getFactory(type) is not { } factory) return null;

        if (triggers.ContainsKey(id))
        {
            LogManager.writeError($"A trigger of id '{id}' already exists.", "TriggerManager::createTrigger");
            return null;
        }

        var trigger = (Trigger)factory.createInstance(id, null)!;
        trigger.setLocalId(localId);
        return triggers[id] = trigger;
    }

    public void destroyTrigger(Trigger trigger) => destroyTrigger(trigger.getId());

    public void destroyTrigger(ulong id)
    {
        // An unknown id is ignored, so destroying a trigger twice does no harm.
        if (getTrigger(id) is not { } trigger || creator.getFactory(trigger.getType()) is not { } factory)
            return;

        triggers.Remove(id);
        factory.destroyInstance(trigger);
    }

    public void removeAllTrigger()
    {
        foreach (var trigger in triggers.Values) trigger.destroy();
        triggers.Clear();
    }

    public Trigger? getTrigger(ulong id) => triggers.GetValueOrDefault(id);
    /// <summary>
    /// Compares local ids, not the dictionary's keys, so it has to scan the triggers. If several
    /// share the id, the first one found is returned.
    /// </summary>
    public Trigger? getTriggerByDataId(uint dataId) => triggers.Values.FirstOrDefault(trigger => trigger.getLocalId() == dataId);
    public Dictionary<ulong, Trigger> getTriggerList() => triggers;
    public Creator getCreator() => creator;

    public override void destroy()
    {
        removeAllTrigger();
        creator.destroy();
        base.destroy();
    }
}
