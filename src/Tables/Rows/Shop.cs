namespace Cfg.G;

public partial class CR8BattlePassReward
{
    public CR8BattlePassReward() { }

    public CR8BattlePassReward(int level, int reward) => (Level, Purchase) = (level, reward);
}
