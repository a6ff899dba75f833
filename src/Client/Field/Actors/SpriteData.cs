using static Game.Sprite.SpriteConfig;

namespace Game.Sprite;

/// <summary>Who an actor of the field is, and how it fares.</summary>
/// <param name="type">One of the kinds in <see cref="SpriteConfig"/>.</param>
/// <param name="spriteId">Its row, in the table of its kind.</param>
/// <param name="spriteSubType">The kind of a soldier; for a monster the bonus that works against it.</param>
public sealed class SpriteData(int type, int spriteId, int spriteSubType)
{
    static int lastId = 1000;

    readonly Dictionary<int, int> attributeDic = [];

    /// <summary>Never given twice.</summary>
    public int Id { get; } = ++lastId;

    public int SpriteType => type;
    public int SpriteSubType { get; private set; } = spriteSubType;
    public int SpriteId { get; set; } = spriteId;
    public int Level { get; set; }

    /// <summary>The row of its model.</summary>
    public int ModelId { get; set; }

    public bool IsDie { get; set; }

    /// <summary>The land that a soldier stands on.</summary>
    public MapLandInfo? MapLandInfo { get; set; }

    /// <summary>Whether the soldier is being merged or exchanged by itself, and nobody else may touch it.</summary>
    public bool IsUseAutoMerage { get; set; }

    /// <summary>Whether the monster is a guest that an offer has brought. Its fall pays in another way.</summary>
    public bool IsAdEventMonster { get; set; }

    /// <summary>Whether a hero strikes from a distance.</summary>
    public bool IsFar { get; set; }

    public int[] SkillIdArr { get; set; } = [];

    public bool IsEnemy => type < SPRITE_TYPE_TOWER_SOLIDER;
    public bool IsBoss => type == SPRITE_TYPE_BOSS;
    public bool IsSolider => type == SPRITE_TYPE_TOWER_SOLIDER;
    public bool IsHero => type == SPRITE_TYPE_HERO;
    public bool IsSummon => type == SPRITE_TYPE_SUMMON;
    public bool IsDragon => type == SPRITR_TYPE_DRAGON;

    public bool IsOnTower => MapLandInfo?.landType == MapLandType.LAND_TOWER;

    /// <summary>0 for one that was never set.</summary>
    public int GetAttribute(int attribute) => attributeDic.GetValueOrDefault(attribute);

    public void SetAttribute(int attribute, int value) => attributeDic[attribute] = value;

    /// <summary>The value of an attribute that is kept in thousandths.</summary>
    public float GetUnits(int attribute) => GetAttribute(attribute) * .001f;

    /// <summary>Gives a soldier another look, and with it perhaps another kind.</summary>
    public void UpdateSpriteDisplay(int subType, int id, int modelId)
    {
        SpriteSubType = subType;
        SpriteId = id;
        ModelId = modelId;
    }
}
