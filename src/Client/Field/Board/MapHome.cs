namespace Game.Map;

/// <summary>
/// The home that the monsters try to reach. Each monster that reaches it cracks the egg, or knocks out the hatched dragon.
/// </summary>
public sealed class MapHome : Component
{
    public Text _homeHp;
    public MapHomeDragon homeDragon;

    public void SetHomeHp(int hp) => _homeHp.Value = HomeGameData.IsDamageEnabled ? $"{hp}/{MetaConfig.DEAD_Num:0}" : "";

    public void ShowEgg(bool isCracked) => homeDragon.ShowEgg(isCracked);

    public void ActiveDragon() => homeDragon.ActiveDragon();

    public void ResetDragon() => homeDragon.ResetDragon();

    public void PlayEggFracture() => homeDragon.PlayEggFracture();

    public void PlayEggClick() => homeDragon.PlayEggClick();
}
