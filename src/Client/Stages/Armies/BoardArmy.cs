using Dizi.Game.Sprite;

namespace Dizi;

/// <summary>An army that stands on the cells of a board.</summary>
public abstract class BoardArmy(SpriteCampEnum camp) : FieldArmy(camp)
{
    /// <summary>The cells, by position id.</summary>
    public TBaseArmyFormation[] armyFormation { get; protected set; } = [];

    public override void GetArmyActors(List<TActor> actors)
    {
        // A fallen summon's unit may already have been reused for a new summon.
        foreach (var cell in armyFormation.Concat(runtimeSpawnArmyFormation))
        {
            foreach (var figure in cell.formationSoliderList)
                if (figure.actor.Data.Army == cell) actors.Add(figure.actor);
        }
    }

    /// <summary>Returns the centre of the cell that contains the slot.</summary>
    public Vector3 GetPlayerArmySoliderPos(int row, int col) => armyFormation[ArmyFormationUtils.GetPosID(row, col)].CenterPosition;

    /// <summary>Places the figures of every cell on their slots. Creates missing ones first, unless this is a recovery.</summary>
    public void InitArmyFormation(bool isRecovery = false) =>
        AliveSpriteCount = armyFormation.Sum(cell => cell.InitArmySoldier(!isRecovery));
}
