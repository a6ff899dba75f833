namespace Dizi.Game.Sprite;

/// <summary>Data and current state of a unit. Filled in by its creator, and changed by the AI, skills and buffs during a fight.</summary>
public sealed class SpriteData(int spriteType, SpriteCampEnum camp, SpriteSourceType source)
{
    static int lastId = 1000;

    readonly Dictionary<int, int> attributes = [];

    /// <summary>The skills of the normal and special attacks; 0 if there is none.</summary>
    public int commonAttackId, skillId;
    public SpriteHeroSkillData? heroSkill;

    /// <summary>Unique, and never reused. 0 once the unit has been disposed of.</summary>
    public int Id { get; private set; } = ++lastId;

    /// <summary>The army type in the unit's row.</summary>
    public int SpriteType { get; private set; } = spriteType;
    public SpriteCampEnum SpriteCamp { get; private set; } = camp;
    public SpriteSourceType SpriteSource { get; } = source;
    public CArmy ArmyTable { get; set; } = null!;
    public IPlayerArmyData SourcePlayerArmyData { get; set; } = null!;
    public string TemplatePath { get; set; } = "";

    /// <summary>The unit's cell, or the record of a unit that joined during the fight; null for the army of a stage.</summary>
    public TBaseArmyFormation? Army { get; set; }
    public SoliderAreaEnum AreaType { get; set; }

    /// <summary>The unit's slot on a board; -1 for the army of a stage, and for units that joined during the fight.</summary>
    public int Row { get; set; }
    /// <inheritdoc cref="Row"/>
    public int Col { get; set; }

    /// <summary>Ignores the ids of army rows, so any id from a formation can be assigned.</summary>
    public long HeroID
    {
        get;
        set
        {
            if (value > ArmyConfig.MaxArmyId) field = value;
        }
    }

    public bool IsHero => HeroID > ArmyConfig.MaxArmyId;
    public bool IsSummon { get; set; }

    /// <summary>Selects the row of the defence curve for this unit's hits.</summary>
    public int GrowLevel { get; set; } = 1;

    /// <summary>Whether the unit has no health left. It falls on its next turn, which sets <see cref="IsDie"/>.</summary>
    public bool IsKilled { get; private set; }
    public bool IsDie { get; set; }

    /// <summary>Id of the unit that killed this one; 0 while it is alive, or if no unit killed it, as with damage over time.</summary>
    public int KillerId { get; set; }
    public RepelledStateEnum RepelledState { get; set; }

    /// <summary>
    /// True while the unit leaps or teleports to its first position. It can't attack then, and isn't a valid target, but skills can hit it.
    /// </summary>
    public bool IsPrewareNoAttack { get; set; }

    /// <summary>The share of its health that is left, from 0 to 1.</summary>
    public float HpRatio => IsKilled ? 0 : (float)GetAttribute(SpriteConfig.SPRITE_CURR_HP) / GetAttribute(SpriteConfig.SPRITE_MAX_HP);

    /// <summary>Returns 0 if the attribute was never set.</summary>
    public int GetAttribute(int id) => attributes.GetValueOrDefault(id);

    public void SetAttribute(int id, int value)
    {
        if (id == SpriteConfig.SPRITE_CURR_HP) IsKilled = value < 1;
        attributes[id] = value;
    }

    public void Dispose()
    {
        Id = 0;
        SpriteType = SpriteConfig.SPRITE_TYPE_NONE;
        SpriteCamp = SpriteCampEnum.CAMP_NONE;
        AreaType = SoliderAreaEnum.SOLIDER_AREA_NONE;
        Army = null;
        attributes.Clear();
    }
}

/// <summary>Interrupted means that the knock-back has ended the unit's own skill early.</summary>
public enum RepelledStateEnum { None, Sliding, Interrupted }
