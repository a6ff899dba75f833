namespace GameEngine;

/// <summary>Data of a character at one level.</summary>
public sealed class DataCharacterLevel(uint id, uint lv) : Data(calculateID(id, (int)lv))
{
    Vector2 attackRange = new(1, 0);

    public uint getCharacterId() => id;
    public uint getLevel() => lv;

    /// <summary>Radius and angle.</summary>
    public Vector2 getAttackRange() => attackRange;
    public void setAttackRange(float x, float y) => attackRange = new(x, y);
}
