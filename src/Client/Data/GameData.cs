namespace Game.Data
{
    [Later("Data")]
    public sealed class GameData : Ins<GameData>
    {
        public MaskGameData MaskData { get; } = new();
        public PlayerGameData PlayerData { get; } = new();
        public ArenaGameData ArenaData { get; } = new();
        public BindGameData BindData { get; } = new();
        public readonly Holder HeroData = new(), ReconData = new(), RallyData = new(), ActivityData = new(), ReinforceData = new();
        public readonly Holder AllianceData = new(), LineUpData = new(), FightHeroData = new(), MapData = new(), UnlockData = new();
        public readonly Holder LevelData = new(), MergeGameData = new(), TechLapping = new(), BuildSeat = new(), AdData = new();

        public void Init() { }
    }

    public sealed class BindGameData
    {
        public SDKLoginUserInfo? userinfo;
        public LoginUserData userdata;
        public bool switchAccount, switchLangeuageing;
        public SDKLoginType sdkLoginType;
    }

    [Later("Data")]
    public sealed class Holder
    {
        public void Init() { }
        public void Dispose() { }
    }
}

namespace Logic
{
    [Later("Data")]
    public abstract class Manager<T> : Ins<T> where T : class, new()
    {
        public void Init() { }
        public void DeInit() { }
        public void InitData() { }
        public void UnInitData() { }
        public void GetBuff() { }
        public void RequestAllSkills() { }
    }

    public sealed class LPlayerProp : Manager<LPlayerProp>;
    public sealed class PlayerAssetsMgr : Manager<PlayerAssetsMgr>;
    public sealed class BuffMgr : Manager<BuffMgr>;
    public sealed class CampTiesMgr : Manager<CampTiesMgr>;
    public sealed class GradeMgr : Manager<GradeMgr>;
    public sealed class PlayerProgressMgr : Manager<PlayerProgressMgr>;
    public sealed class LSkill : Manager<LSkill>;
}
