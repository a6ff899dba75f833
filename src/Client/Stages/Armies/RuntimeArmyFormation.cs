using Dizi.Game.Sprite;

namespace Dizi;

/// <summary>Holds a unit that joins during a fight.</summary>
public abstract class RuntimeBaseArmyFormation(int armyRowId, IPlayerArmyData? playerArmyData)
    : TBaseArmyFormation(armyRowId, NoPosition, isDeploy: true, playerArmyData)
{
    /// <summary>Removes the unit from here, and makes it idle unless it has been reused elsewhere.</summary>
    public void Reset()
    {
        foreach (var unit in GetMatrixActors().Where(unit => unit.Data.Army == this))
            SpriteManager.I.SetIdleSprite(unit);
        formationSoliderList.Clear();
    }

    protected TActor Enter(TActor unit, Vector3 pos)
    {
        unit.Data.Army = this;
        UnitBuilder.Place(unit, pos, SoliderAreaEnum.SOLIDER_AREA_NONE, GameConfig.MAIN_CAMERA_DEFAULT_EULER);
        unit.MoveComp.Enable(true);
        formationSoliderList.Add(new FormationSolider(id, Owner, unit));
        return unit;
    }
}

/// <summary>A reinforcement at the flag.</summary>
public sealed class RuntimeSpwanArmyFormation(int armyRowId, IPlayerArmyData? playerArmyData = null)
    : RuntimeBaseArmyFormation(armyRowId, playerArmyData)
{
    /// <summary>Null when the army row is missing.</summary>
    public TActor? Spawn(Vector3 spawnPos)
    {
        if (cfg is null) return null;

        var soldier = UnitBuilder.Create(UnitBuilder.Soldier(id, cfg, Owner));
        return Enter(soldier, spawnPos);
    }
}

/// <summary>A unit that another one summons.</summary>
public sealed class RuntimeSummonArmyFormation(int armyRowId, IPlayerArmyData? playerArmyData)
    : RuntimeBaseArmyFormation(armyRowId, playerArmyData)
{
    /// <summary>Null when the army row is missing.</summary>
    public TActor? Spawn(TActor owner, CSummon summonCfg, Vector3 spawnPos)
    {
        if (cfg is null) return null;

        var summon = SpriteFactory.CreateSprite<TSummon>(UnitBuilder.Summon(cfg, owner.Data, summonCfg))!;
        summon.InitCfg(summonCfg, owner);
        return Enter(summon, spawnPos);
    }
}
