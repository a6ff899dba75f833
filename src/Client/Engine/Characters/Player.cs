namespace GameEngine;

/// <summary>A player's character, with the standard item boxes.</summary>
public class Player : Character
{
    const ushort BoxCapacity = 128;

    readonly List<Player> opponents = [];
    Character? levelBinder, levelTarget;

    public Player(ulong id) : base(id)
    {
        mType = PlayerFactory.FACTORY_TYPE_NAME;

        // Not linked to this character, so changes send no messages.
        mAttribute = new PlayerAttribute();

        mIsCastShadows = true;
        for (uint box = 0; box < (uint)ItemBoxType.IB_Count; box++)
            getInventory().createItemBox(box, BoxCapacity);
    }

    public List<Player> getOpponentList() => opponents;
    public void addOpponent(Player p) => opponents.Add(p);
    public Character? getLevelBinder() => levelBinder;
    public void setLevelBinder(Character? character) => levelBinder = character;
    public Character? getLevelTarget() => levelTarget;
    public void setLevelTarget(Character? character) => levelTarget = character;

    /// <summary>For games to override, and to call at the start of a new day.</summary>
    public virtual void zeroClock() { }

    public override void clear() => opponents.Clear();

    public override void destroy()
    {
        opponents.Clear();
        base.destroy();
    }
}

public class PlayerAttribute(Data? data = null) : CharacterAttribute(data);

public sealed class PlayerFactory() : Factory(FACTORY_TYPE_NAME, id => new Player(id))
{
    public const string FACTORY_TYPE_NAME = "Player";
}
