namespace Game.Data;

[Later("City")]
public sealed class UnLockGameData
{
    public int MaxHeroLevel => Sprite.Fight.FightManager.I.TrainLevel;
    public void Dispose() { }

    public void UpdateTower() { }

    public void UpdateCompose() { }
    public int MaxLevel { get; set; } = -1;
    public bool RefreshData { get; set; }
    public void ShowUnlcok() { }
}
