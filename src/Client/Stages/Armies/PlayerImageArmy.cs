using Dizi.Game.Data;
using Dizi.Game.Sprite;
using Dizi.Game.Utils;

namespace Dizi;

/// <summary>Another player's defending army in the arena.</summary>
public sealed class PlayerImageArmy() : BoardArmy(SpriteCampEnum.CAMP_ENEMY)
{
    public void InitPlayerArmy(ArenaPlayerBattleInfo? playerBattleInfo) =>
        InitFormation(playerBattleInfo?.pos ?? [], playerBattleInfo?.heros, playerBattleInfo?.cityLevel ?? 1);

    /// <summary>Sets up a mirror of the player's own formation.</summary>
    public void InitTestPlayerArmy() =>
        InitFormation([.. FormationGameData.I.GetFormation().Select(cell => cell.id)], BuildTestImageData(), 1);

    /// <summary>The heroes of the player's own formation, by their ids.</summary>
    public static Dictionary<long, DefenseCampHeroInfo> BuildTestImageData()
    {
        Dictionary<long, DefenseCampHeroInfo> heroes = [];
        foreach (long id in FormationGameData.I.GetHeroIdListFormation())
        {
            if (PlayerArmyData.SelfPlayer.GetHeroById(id) is not { } hero) continue;

            heroes[id] = new()
            {
                CfgID = hero.ModelId,
                Level = hero.Level,
                atk = hero.Attack,
                def = hero.Defense,
                hp = hero.Hp,
                power = hero.LevelPower,
            };
        }

        return heroes;
    }

    /// <summary>Replaces the army. If the list doesn't have an entry for every cell, logs an error and leaves the army empty.</summary>
    public void InitFormation(IReadOnlyList<long> formation, IReadOnlyDictionary<long, DefenseCampHeroInfo>? heroInfoMap, int cityLevel)
    {
        Dispose();
        SpriteManager.I.InitImageSprite();
        int gridMax = FormationGameData.I.FormationGridMax;
        if (formation.Count == gridMax)
        {
            var owner = new PlayerImageArmyData(heroInfoMap, cityLevel);
            armyFormation = [.. formation.Select((id, posId) => new TBaseArmyFormation(id, posId, isDeploy: true, owner))];
        }
        else
        {
            D.Error($"PlayerImageArmy阵型数据不一致 formation.Count={formation.Count}, gridMax={gridMax}");
        }

        InitArmyFormation();
        UnitScaling.ResizeForEnemies();

        // The pointer only finds enemies on this layer.
        foreach (var unit in Units())
            LayerUtils.SetSceneObjectLayer(LayerUtils.LAYER_SPRITE, unit.sceneObject, includeChildren: true);
    }

    public void PlayActorWin()
    {
        foreach (var unit in Units().Where(unit => unit.VisibleComp.VisibleSpriteRender && !unit.Data.IsKilled))
            unit.StateComp.Win();
    }

    public void Dispose()
    {
        ClearRuntimeSolider();
        SpriteManager.I.ReleaseImageSprite();
        foreach (var cell in armyFormation) cell.Dispose();
        armyFormation = [];
    }
}
