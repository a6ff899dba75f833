namespace Game.Map;

/// <summary>The home that monsters want to reach. Those who come through crack its egg, or fell the dragon that has hatched.</summary>
public sealed class MapHome : Component
{
    public Text _homeHp;
    public MapHomeDragon homeDragon;

    public void SetHomeHp(int hp) => _homeHp.Value = HomeGameData.IsCounted ? $"{hp}/{MetaConfig.DEAD_Num:0}" : "";

    public void ShowEgg(bool isCracked) => homeDragon.ShowEgg(isCracked);

    public void ActiveDragon() => homeDragon.ActiveDragon();

    public void ResetDragon() => homeDragon.ResetDragon();

    public void PlayEggFracture() => homeDragon.PlayEggFracture();

    public void PlayEggClick() => homeDragon.PlayEggClick();
}
