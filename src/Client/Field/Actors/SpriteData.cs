using static Game.Sprite.SpriteConfig;

namespace Game.Sprite;

/// <summary>Identity, state and attributes of an actor in the merge field.</summary>
/// <param name="type">One of the types in <see cref="SpriteConfig"/>.</param>
/// <param name="spriteId">Its row in the table for its type.</param>
/// <param name="spriteSubType">A soldier's kind. For a monster, the type of bonus that works against it.</param>
public sealed class SpriteData(int type, int spriteId, int spriteSubType)
{
    static int lastId = 1000;

    readonly Dictionary<int, int> attributeDic = [];

    /// <summary>Unique, even among actors that no longer exist.</summary>
    public int Id { get; } = ++lastId;

    public int SpriteType => type;
    public int SpriteSubType { get; private set; } = spriteSubType;
    public int SpriteId { get; set; } = spriteId;
    public int Level { get; set; }

    /// <summary>Row of <see cref="CR8Model"/>.</summary>
    public int ModelId { get; set; }

    public bool IsDie { get; set; }

    /// <summary>The plot where a soldier stands.</summary>
    public MapLandInfo? MapLandInfo { get; set; }

    /// <summary>Whether the soldier is being merged or swapped automatically, so that the player can't move it.</summary>
    public bool IsUseAutoMerage { get; set; }

    /// <summary>Whether the monster was added by a special offer.</summary>
    public bool IsAdEventMonster { get; set; }

    /// <summary>Whether this is a hero with ranged attacks.</summary>
    public bool IsRanged { get; set; }

    public int[] SkillIdArr { get; set; } = [];

    public bool IsEnemy => type < SPRITE_TYPE_TOWER_SOLIDER;
    public bool IsBoss => type == SPRITE_TYPE_BOSS;
    public bool IsSolider => type == SPRITE_TYPE_TOWER_SOLIDER;
    public bool IsHero => type == SPRITE_TYPE_HERO;
    public bool IsSummon => type == SPRITE_TYPE_SUMMON;
    public bool IsDragon => type == SPRITR_TYPE_DRAGON;

    public bool IsOnTower => MapLandInfo?.landType == MapLandType.LAND_TOWER;

    /// <summary>0 for an attribute that was never set.</summary>
    public int GetAttribute(int attribute) => attributeDic.GetValueOrDefault(attribute);

    public void SetAttribute(int attribute, int value) => attributeDic[attribute] = value;

    /// <summary>Converts an attribute that is stored in thousandths.</summary>
    public float GetUnits(int attribute) => GetAttribute(attribute) * .001f;

    /// <summary>Changes a soldier's model, and possibly its kind.</summary>
    public void UpdateSpriteDisplay(int subType, int id, int modelId)
    {
        SpriteSubType = subType;
        SpriteId = id;
        ModelId = modelId;
    }
}
