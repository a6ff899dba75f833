using Dizi.Game.Data;
using Dizi.Game.Sprite;
using HeroGameData = Dizi.Game.Data.HeroGameData;

namespace Dizi;

/// <summary>The player's side: the cells of the camp's formation, and the flag at which reinforcements arrive.</summary>
public sealed class PlayerArmy() : BoardArmy(SpriteCampEnum.CAMP_SELF)
{
    const string Templates = "Assets/q5/Q5Dizi/ResourceRoot/Template/";
    const string SpawnFlagPrefKey = "ArmySpawnFlag";
    const float FlagScale = .7f;
    const float GroundHeight = .27f;
    const float SpawnEffectSeconds = 5;

    BattleformationTp formationType;
    SceneObject? flag;

    static FormationGameData Camp => FormationGameData.I;

    /// <summary>Starts with an empty board. The units are added when the server answers.</summary>
    public void InitPlayerArmy()
    {
        formationType = BattleformationTp.BftDefault;
        HeroGameData.I.InitHeroData();
        Camp.InitFormation();
        SyncArmyFormation();
        InitArmyFormation();
    }

    /// <summary>Puts the army back in its place for the next fight.</summary>
    public void ArmyRecovery()
    {
        SyncArmyFormation();
        foreach (var cell in armyFormation) cell.RebuildHero();
        InitArmyFormation(isRecovery: true);
        ClearRuntimeSolider();
        flag.Alive?.Active = false;
        NotifyCountChanged();
    }

    public void SyncArmyFormation() => armyFormation = Camp.GetFormation();

    /// <summary>Switches between the formations for attack and defence.</summary>
    public void SwitchPlayerArmy(BattleformationTp type)
    {
        if (type == formationType) return;

        formationType = type;
        ReleaseUnits();
        Camp.ClearFormationArmy(armyFormation);
        armyFormation = Camp.ResetFormationArmy(type);
    }

    public void DisposeArmy()
    {
        ReleaseUnits();
        Camp.DisposeFormation();
        armyFormation = [];
        flag.Alive?.Destroy();
    }

    /// <param name="pos">Null leaves the flag where it is.</param>
    public void SetSpawnFlag(bool show, Vector3? pos = null)
    {
        if (flag == null) flag = CreateFlag();
        if (pos is { } place)
        {
            place.Y = GroundHeight;
            flag.Transform.Position = place;
            GamePlayerPrefs.SetByRole(SpawnFlagPrefKey, place);
        }

        flag.Active = show;
    }

    /// <summary>Adds a soldier of that army row to the fight, at the flag.</summary>
    public void SpawnRuntimeSolider(int id)
    {
        if (flag == null) return;

        var formation = new RuntimeSpwanArmyFormation(id);
        if (formation.Spawn(flag.Transform.Position with { Y = GroundHeight }) is not { } unit) return;

        ShowSpawnEffect(unit.LoadComp.GoChar);
        Join(formation, unit);
    }

    void ReleaseUnits()
    {
        ClearRuntimeSolider();
        SpriteManager.I.ReleaseAllSprite(SpriteCampEnum.CAMP_SELF);
    }

    static SceneObject CreateFlag()
    {
        var made = Content.Load<SceneObject>(Templates + "SpawnFlag.template")!.Clone(GameInstance.SelfSpriteRootTran.SceneObject);
        made.Transform.LocalScale = new(FlagScale);
        var place = GamePlayerPrefs.TryGetVector3ByRole(SpawnFlagPrefKey, out var saved) ? saved : GameConfig.BATTLE_SPAWN_FLAG_INIT_POS;
        made.Transform.Position = place with { Y = GroundHeight };
        return made;
    }

    static void ShowSpawnEffect(SceneObject model)
    {
        model.Find<Animation>()?.Play("soldier_bron");
        Content.Load<SceneObject>(Templates + "map_soldier_bron.template")?.Clone(model).Destroy(SpawnEffectSeconds);
    }
}
