namespace Game.Sprite;

// The values are the same as in the stages' enums, which lack None and ANIM_BORN.
public enum SpriteDirectionEnum { N = 1, NW, W, SW, S, SE, E, NE }

public enum SpriteAnimStateEnum { None, ANIM_STAND, ANIM_MOVE, ANIM_SWING, ANIM_DIE, ANIM_ATTACK, ANIM_SKILL_01, ANIM_BORN }
