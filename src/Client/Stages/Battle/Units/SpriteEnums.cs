namespace Dizi.Game.Sprite;

/// <summary>The enemy is the army of a stage or, in the arena, the opponent's.</summary>
public enum SpriteCampEnum { CAMP_NONE, CAMP_SELF, CAMP_ENEMY }

/// <summary>Which kind of army a unit belongs to. An image is the opponent's formation in the arena.</summary>
public enum SpriteSourceType { None, Player, Level, Image }

/// <summary>Facings as seen on the screen: north is up.</summary>
public enum SpriteDirectionEnum { N = 1, NW, W, SW, S, SE, E, NE }

public enum SpriteAnimStateEnum { ANIM_STAND = 1, ANIM_MOVE, ANIM_SWING, ANIM_DIE, ANIM_ATTACK, ANIM_SKILL_01 }

public enum FindAreaTargetTypeEnum { FIND_TARGET_NEAREST, FIND_TARGET_FARTHEST, FIND_TARGET_RANDOM }

/// <summary>A fixed summon can't move; a magic one can't be attacked either. The table has neither of them.</summary>
public enum SpriteSummonTypeEnum { Life = 1, Fixed, Magic }

/// <summary>
/// Areas of a formation: 1 and 2 are the front, 3 and 4 the middle, 5 and 6 the back. Odd numbers are on one wing, even numbers on the
/// other.
/// </summary>
public enum SoliderAreaEnum
{
    SOLIDER_AREA_NONE, SOLIDER_AREA_1, SOLIDER_AREA_2, SOLIDER_AREA_3, SOLIDER_AREA_4, SOLIDER_AREA_5, SOLIDER_AREA_6,
}

public static class SpriteCampExtensions
{
    extension(SpriteCampEnum camp)
    {
        public SpriteCampEnum Opponent => camp == SpriteCampEnum.CAMP_SELF ? SpriteCampEnum.CAMP_ENEMY : SpriteCampEnum.CAMP_SELF;
    }
}
