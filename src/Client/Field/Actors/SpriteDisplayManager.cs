using Game.Level;
using static Game.Sprite.SpriteConfig;

namespace Game.Sprite;

/// <summary>Updates the soldiers in the merge field when the barracks are upgraded.</summary>
public sealed class SpriteDisplayManager : SessionIns<SpriteDisplayManager>
{
    /// <summary>Soldier kinds that have evolved but haven't played their effect yet.</summary>
    public List<int> ShowDisplayType { get; } = [];

    /// <summary>Updates the attributes of all soldiers of that kind. Those whose model has changed are replaced.</summary>
    public void UpdateSpriteDisplay(EvolutionData evolution)
    {
        if (GameLevelManager.I.Soldier is not { } soldiers || evolution.ConfigData is not { } row) return;

        foreach (var soldier in soldiers.All.Where(soldier => soldier.Data.SpriteSubType == evolution.SoldierType).ToList())
        {
            if (soldier.Data.MapLandInfo is not { } land || CH<CR8Soldier>.I(soldier.Data.SpriteId) is not { } figures)
                continue;

            if (soldier.Data.ModelId == row.SoldierKey)
            {
                SpritePropUtils.UpdateSoldierData(soldier.Data, figures, land, soldier.Data.Level);
                soldier.LearnSkills();
                continue;
            }

            soldiers.Remove(soldier);
            soldiers.PlaceSoldier(figures, land);
        }
    }

    public void PlayEvoUpEffect()
    {
        foreach (int kind in ShowDisplayType)
        {
            foreach (var soldier in SpriteManager.I.FindActiveActorFromType(SPRITE_TYPE_TOWER_SOLIDER, kind))
                soldier.PlayMotion("soldier_bron");
        }

        ShowDisplayType.Clear();
    }
}
