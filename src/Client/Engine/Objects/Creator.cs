/*
 * Finds the factory for a type name, so that objects can be made and destroyed without knowing
 * their class. Creator holds one IFactory per name, keyed by the factory's own getType().
 * ObjectManager calls getFactory first, then createInstance or destroyInstance on the result.
 * Factory wraps a delegate that takes just the id, so a concrete factory only supplies a name and
 * a constructor call.
 */
using static GameEngine.ExceptionCodes;

namespace GameEngine;

public interface IFactory
{
    string getType();
    object? createInstance(ulong id, object? data);
    object? createInstance(string name, object? data);
    void destroyInstance(object obj);
}

/// <summary>The standard factory, which can create objects by id but not by name.</summary>
public abstract class Factory(string typeName, Func<ulong, AllocatedObject> create) : IFactory
{
    public const string DEFAULT_RESOURCE = "";

    public string getType() => typeName;
    public object? createInstance(ulong id, object? data) => create(id);
    public object? createInstance(string name, object? data) => null;
    public void destroyInstance(object obj) => ((AllocatedObject)obj).destroy();
}

/// <summary>Factories by the name of the type they make.</summary>
public sealed class Creator(params IEnumerable<IFactory> factories) : AllocatedObject
{
    /// <summary>
    /// ToDictionary throws an ArgumentException if two of the factories have the same type name.
    /// </summary>
    readonly Dictionary<string, IFactory> factories = factories.ToDictionary(factory => factory.getType());

    public void addFactory(IFactory factory)
    {
        string type = factory.getType();
        if (hasFactory(type))
            Exception.GE_EXCEPT(ERR_DUPLICATE_ITEM, $"A factory of type '{type}' already exists.", "Creator::addFactory");

        factories[type] = factory;
        LogManager.write($"Factory for type '{type}' registered.");
    }

    /// <summary>
    /// Matches by type name, not by instance.
    /// </summary>
    public void removeFactory(IFactory factory) => factories.Remove(factory.getType());

    /// <summary>Has no effect if there is no factory for the type yet.</summary>
    public void replaceFactory(string typeName, IFactory factory)
    {
        if (typeName != factory.getType())
        {
            Exception.GE_EXCEPT(
                ERR_INVALIDPARAMS, $"New factory of type '{factory.getType()}' is not match to old.", "Creator::replaceFactory");
        }
        else if (hasFactory(typeName))
        {
            // The names are equal here, so the key still matches the factory's getType(), on which
            // removeFactory relies.
            factories[typeName] = factory;
        }
    }

    /// <summary>
    /// Unlike getFactory, doesn't report a missing type, so it suits a mere test.
    /// </summary>
    public bool hasFactory(string typeName) => factories.ContainsKey(typeName);

    public IFactory? getFactory(string typeName)
    {
        if (factories.TryGetValue(typeName, out var factory)) return factory;

        Exception.GE_EXCEPT(ERR_ITEM_NOT_FOUND, $"Can not find factory with type={typeName}", "Creator::getFactory");
        return null;
    }
}
