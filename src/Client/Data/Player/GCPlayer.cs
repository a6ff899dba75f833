using GameEngine;

namespace Game;

/// <summary>The logic engine's player, with the game's attributes, troops and two more item boxes.</summary>
public sealed class GCPlayer : Player
{
    public const uint Bag_Hero = 10, Bag_Solider = 11;

    const ushort BoxCapacity = 128;

    /// <summary>Red dots depend on the properties from this id on.</summary>
    const int FirstRedDotProperty = 50000;

    readonly List<Troop> troops = [];

    public GCPlayer(ulong id) : base(id)
    {
        var attribute = new GCPlayerAttribute();
        attribute.setCharacter(this);
        mAttribute = attribute;
        getInventory().createItemBox(Bag_Hero, BoxCapacity);
        getInventory().createItemBox(Bag_Solider, BoxCapacity);
    }

    public List<Troop> getTroopList() => troops;

    public override void _notifyPropertyChange(int proId, object? val, GameEngine.Character? c)
    {
        base._notifyPropertyChange(proId, val, c);
        if (proId >= FirstRedDotProperty) RedPointManager.getSingletonPtr().touch();
    }
}

public sealed class GCPlayerAttribute : PlayerAttribute
{
    public const int Id_HasReward = 10000;
}

/// <summary>Replaces the engine's own factory for players at startup.</summary>
public sealed class GCPlayerFactory() : Factory(FACTORY_TYPE_NAME, id => new GCPlayer(id))
{
    public const string FACTORY_TYPE_NAME = "Player";
}

/// <summary>A troop owns its soldiers and only borrows its heroes.</summary>
public sealed class Troop : AllocatedObject
{
    public List<Item> mHeroes { get; } = [];
    public List<Item> mSoliders { get; } = [];

    public override void destroy()
    {
        mHeroes.Clear();
        foreach (var soldier in mSoliders) soldier.destroy();
        mSoliders.Clear();
        base.destroy();
    }
}
