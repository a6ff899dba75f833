using Dizi.Game.Sprite;
using Dizi.Game.Sprite.Fight;

namespace Dizi;

/// <summary>One side of a battle. It loses when <see cref="AliveSpriteCount"/> drops to 0.</summary>
public abstract class FieldArmy(SpriteCampEnum camp)
{
    readonly List<TActor> counted = [];

    public int AliveSpriteCount { get; protected set; }

    /// <summary>The reinforcements and summons that have joined during the fight.</summary>
    public List<RuntimeBaseArmyFormation> runtimeSpawnArmyFormation { get; } = [];

    /// <summary>Appends the army's units, including fallen ones. Summons may be left out.</summary>
    public abstract void GetArmyActors(List<TActor> actors);

    /// <summary>Returns the units of <see cref="GetArmyActors"/> in a new list.</summary>
    public List<TActor> Units()
    {
        List<TActor> units = [];
        GetArmyActors(units);
        return units;
    }

    public void UpdateSpriteAliveCount()
    {
        GetArmyActors(counted);
        AliveSpriteCount = counted.Count(IsAlive);
        counted.Clear();

        if (AliveSpriteCount == 0 && SceneBattleManager.I.IsFighting)
            SceneBattleManager.I.FightEnd(camp.Opponent);
        NotifyCountChanged();

        static bool IsAlive(TActor unit) =>
            !unit.IsGone && !unit.CantAttacked && unit.VisibleComp is { Visible: true, VisibleSpriteRender: true };
    }

    /// <summary>Rotates the flat figures so that they face a camera with these angles.</summary>
    public void SetArmyActorRotation(Vector3 rotation)
    {
        foreach (var unit in Units()) unit.AnimComp.SetAnimRotation(rotation);
    }

    public void SpawnRuntimeSummon(TActor owner, CSummon summonCfg, Vector3 spawnPos)
    {
        var formation = new RuntimeSummonArmyFormation(summonCfg.ArmyId, owner.Data.SourcePlayerArmyData);
        GameConfig.ValidateBattleAreaPos(spawnPos, out var inside);
        if (formation.Spawn(owner, summonCfg, inside) is { } unit) Join(formation, unit);
    }

    public void ClearRuntimeSolider()
    {
        foreach (var formation in runtimeSpawnArmyFormation) formation.Reset();
        runtimeSpawnArmyFormation.Clear();
    }

    protected void Join(RuntimeBaseArmyFormation formation, TActor unit)
    {
        unit.StateComp.StartFight();
        runtimeSpawnArmyFormation.Add(formation);
        UpdateSpriteAliveCount();
    }

    protected void NotifyCountChanged() =>
        EventMgr.FireEvent(camp == SpriteCampEnum.CAMP_SELF ? TEventType.UpdateSelfSpriteCount : TEventType.UpdateEnemySpriteCount);
}
