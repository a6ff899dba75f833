/*
 * Keeps each created event in a dictionary under a generated id, which is also the key for
 * destroying it. An event stays registered until destroyEvent removes it or destroy clears the
 * manager.
 */
namespace GameEngine;

/// <summary>Creates and owns events. Only supports hits.</summary>
public sealed class EventManager : Singleton<EventManager>
{
    readonly Dictionary<int, Event> events = [];
    readonly Id idGenerator = new(0);

    public Event? createEvent(EventType type, float delay)
    {
        // Drawn before the type check, so a refused type also uses up an id.
        int id = (int)idGenerator.generateNewId();
        if (type != EventType.EVE_HIT) return null;

        var hit = new EventHit(id, delay);
        if (events.TryAdd(id, hit)) return hit;

        LogManager.writeError($"A event of id '{id}' already exists.", "EventManager::createEvent");
        return null;
    }

    public void destroyEvent(Event eve) => destroyEvent(eve.getId());

    public void destroyEvent(int id)
    {
        // Removal comes first, so a repeated call with the same id does nothing.
        if (events.Remove(id, out var eve)) eve.destroy();
    }

    public override void destroy()
    {
        foreach (var eve in events.Values) eve.destroy();
        events.Clear();
        base.destroy();
    }
}
