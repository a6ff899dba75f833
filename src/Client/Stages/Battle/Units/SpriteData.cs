namespace Dizi.Game.Sprite;

/// <summary>Who a unit is and how it fares. Its creator fills it; the AI, skills and buffs write to it during a fight.</summary>
public sealed class SpriteData(int spriteType, SpriteCampEnum camp, SpriteSourceType source)
{
    static int lastId = 1000;

    readonly Dictionary<int, int> attributes = [];

    /// <summary>The skills of the normal and of the special attack; 0 is none.</summary>
    public int commonAttackId, skillId;
    public SpriteHeroSkillData? heroSkill;

    /// <summary>Never given twice.</summary>
    public int Id { get; private set; } = ++lastId;

    /// <summary>The army type of its row.</summary>
    public int SpriteType { get; private set; } = spriteType;
    public SpriteCampEnum SpriteCamp { get; private set; } = camp;
    public SpriteSourceType SpriteSource { get; } = source;
    public CArmy ArmyTable { get; set; } = null!;
    public IPlayerArmyData SourcePlayerArmyData { get; set; } = null!;
    public string TemplatePath { get; set; } = "";

    /// <summary>Its cell; none for the units of a level.</summary>
    public TBaseArmyFormation? Army { get; set; }
    public SoliderAreaEnum AreaType { get; set; }

    /// <summary>Its slot in the formation; -1 for a unit that joined during the fight.</summary>
    public int Row { get; set; }
    /// <inheritdoc cref="Row"/>
    public int Col { get; set; }

    /// <summary>The id of an army row is ignored here, so any formation id may be written.</summary>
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

    /// <summary>Picks the row of the defence curve that its hits meet.</summary>
    public int GrowLevel { get; set; } = 1;

    /// <summary>No health is left. The unit falls at its next turn, which sets <see cref="IsDie"/>.</summary>
    public bool IsKilled { get; private set; }
    public bool IsDie { get; set; }

    /// <summary>The id of the unit whose hit killed it; 0 while it lives, and after damage over time.</summary>
    public int KillerId { get; set; }
    public RepelledStateEnum RepelledState { get; set; }

    /// <summary>Flying or flashing to its opening place: it neither attacks nor can be attacked.</summary>
    public bool IsPrewareNoAttack { get; set; }

    /// <summary>The share of its health that is left, from 0 to 1.</summary>
    public float HpRatio => IsKilled ? 0 : (float)GetAttribute(SpriteConfig.SPRITE_CURR_HP) / GetAttribute(SpriteConfig.SPRITE_MAX_HP);

    /// <summary>0 for one that was never set.</summary>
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

/// <summary>Interrupted: the knock-back has cut the unit's own skill short.</summary>
public enum RepelledStateEnum { None, Sliding, Interrupted }
