using Dizi.Game.Sprite;
using static Dizi.Game.Sprite.FindAreaTargetTypeEnum;
using static Dizi.Game.State.StateConfig;

namespace Dizi.Game.State.StateImpl;

/// <summary>The ranks of a formation. Each has the number of its odd area.</summary>
public enum FormationRank { Front = 1, Middle = 3, Back = 5 }

/// <summary>
/// Base class of the openings. Most aim at one area of the opposing formation. Units on the odd wing aim at an odd area, and those on the
/// even wing at an even one, which is diagonally opposite.
/// </summary>
/// <param name="ranks">The first of these ranks that has any units is chosen, or else the last one.</param>
public abstract class PrewarBaseState(int id, FormationRank[] ranks) : ActorState(id)
{
    protected bool IsOnOddWing => (int)Data.AreaType % 2 == 1;

    protected SoliderAreaEnum FindAreaTargetType()
    {
        if (Data.AreaType is < SoliderAreaEnum.SOLIDER_AREA_1 or > SoliderAreaEnum.SOLIDER_AREA_6)
            return SoliderAreaEnum.SOLIDER_AREA_NONE;

        int wing = IsOnOddWing ? 0 : 1;
        var areas = Array.ConvertAll(ranks, rank => (SoliderAreaEnum)rank + wing);
        return areas.FirstOrDefault(area => SpriteManager.I.FindAreaSpriteCount(Data.SpriteCamp, area) > 0, areas[^1]);
    }
}

/// <summary>An opening that chooses the first target. If its area is empty, this is the nearest enemy.</summary>
public abstract class PrewarTargetState(int id, FindAreaTargetTypeEnum pick, params FormationRank[] ranks) : PrewarBaseState(id, ranks)
{
    protected override void Enter()
    {
        Fight.target = SpriteManager.I.FindAreaSprite(FindAreaTargetType(), Agent, pick);
        if (Fight.target == null) TargetNearest();
    }
}

public sealed class PrewarFrontNearestState() : PrewarTargetState(STATE_BEHAVIOR_FRONT_NEAREST, FIND_TARGET_NEAREST, FormationRank.Front);

public sealed class PrewarBackFarthestState()
    : PrewarTargetState(STATE_BEHAVIOR_BACK_FARTHEST, FIND_TARGET_FARTHEST, FormationRank.Back, FormationRank.Middle, FormationRank.Front);

public sealed class PrewarFrontFrontState() : PrewarTargetState(STATE_BEHAVIOR_FRONT_FRONT, FIND_TARGET_RANDOM, FormationRank.Front);

public sealed class PrewarFrontMiddleState()
    : PrewarTargetState(STATE_BEHAVIOR_FRONT_MIDDLE, FIND_TARGET_RANDOM, FormationRank.Middle, FormationRank.Front);

public sealed class PrewarFrontBackState() : PrewarTargetState(STATE_BEHAVIOR_FRONT_BACK, FIND_TARGET_RANDOM, FormationRank.Back);

public sealed class PrewarFrontFrontPointState()
    : PrewarTargetState(STATE_BEHAVIOR_FRONT_FRONT_POINT, FIND_TARGET_RANDOM, FormationRank.Front);

/// <summary>
/// An opening that chooses a point to go to. Each unit starts after a random delay of up to a second, but units that teleport start
/// immediately.
/// </summary>
public abstract class PrewarPointState(int id, params FormationRank[] ranks) : PrewarBaseState(id, ranks)
{
    float delay;

    public override bool CanExit => HasElapsed(delay);

    protected bool IsSelf => Data.SpriteCamp == SpriteCampEnum.CAMP_SELF;

    /// <summary>
    /// Whether an enemy heads for the low columns of the player's grid. In a stage, those on the odd wing do; in the arena, those on the
    /// even one.
    /// </summary>
    protected bool FacesLowColumns => IsOnOddWing == Data.SourcePlayerArmyData.IsFromLevel();

    protected sealed override void Enter()
    {
        var scatter = new Vector3(Dice.Between(-1, 1), 0, Dice.Between(-1, 1));
        Fsm!.Parameters.SetOrCreate(Param_MoveToPos, FindAreaTargetPos(FindAreaTargetType()) + scatter);
        delay = FlashToPosState.IsUsedBy(Data.SpriteType) ? 0 : Dice.Between(0f, 1);
    }

    protected abstract Vector3 FindAreaTargetPos(SoliderAreaEnum area);
}

/// <summary>Goes to the flank of the opposing formation.</summary>
public sealed class PrewarFrontMiddleOutsideState() : PrewarPointState(STATE_BEHAVIOR_FRONT_MIDDLE_OUTSIDE, FormationRank.Middle)
{
    protected override Vector3 FindAreaTargetPos(SoliderAreaEnum area)
    {
        int lastLevelRow = ArmyConfig.LevelArmyRowCellNum - 1;
        if (IsSelf)
            return GameLevelMgr.I.GetGameLevelSoliderPos(IsOnOddWing ? lastLevelRow : 0, ArmyConfig.LevelArmyColCellNum / 2);

        int middleRow = ArmyConfig.GridCellRowNum * ArmyConfig.PlayerArmyRowCellNum / 2;
        int lastColumn = ArmyConfig.PlayerArmyColCellNum * ArmyConfig.GridCellColNum - 1;
        return GameLevelMgr.I.GetPlayerArmySoliderPos(middleRow, FacesLowColumns ? 0 : lastColumn);
    }
}

/// <summary>Goes to a rear corner of the rearmost area that isn't empty.</summary>
public sealed class PrewarFrontBackVertexState()
    : PrewarPointState(STATE_BEHAVIOR_FRONT_BACK_VERTEX, FormationRank.Back, FormationRank.Middle, FormationRank.Front)
{
    protected override Vector3 FindAreaTargetPos(SoliderAreaEnum area)
    {
        if (area == SoliderAreaEnum.SOLIDER_AREA_NONE) return Move.WorldPos;
        if (IsSelf) return ArmyFormationUtils.GetLevelSoldierAreaPos(area, new(1, 0, IsOnOddWing ? 1 : 0));

        return ArmyFormationUtils.GetPlayerSoldierAreaPos(area, new(1, 0, FacesLowColumns ? 0 : 1));
    }
}
