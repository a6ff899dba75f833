namespace Game.Data;

/// <summary>The root of the client's data: one holder for each area, made once and never replaced.</summary>
public sealed class GameData : Ins<GameData>
{
    public ActivityGameData ActivityData { get; } = new();
    public AdEventGameData AdEventData { get; } = new();
    public AllianceGameData AllianceData { get; } = new();
    public AllianceGiftGameData AllianceGiftData { get; } = new();
    public AllianceMobilizeGameData AllianceMobilizeData { get; } = new();
    public AllianceShopGameData AllianceShopData { get; } = new();
    public AllianceTechGameData AllianceTechData { get; } = new();
    public ArenaGameData ArenaData { get; } = new();
    public AutoMergeGameData MergeGameData { get; } = new();
    public BindGameData BindData { get; } = new();
    public BuildSeatData BuildSeat { get; } = new();
    public ChronicleGameData ChronicleData { get; } = new();
    public CityDefenseGameData CityDefenseData { get; } = new();
    public CurrencyGameData CurrencyData { get; } = new();
    public TaskGameData TaskData { get; } = new();
    public FightHeroData FightHeroData { get; } = new();
    public GMGameData GMData { get; } = new();
    public HeroGameData HeroData { get; } = new();
    public HomeGameData HomeData { get; } = new();
    public InterstitialAdGameData AdData { get; } = new();
    public LevelGameData LevelData { get; } = new();
    public SpecialLevelGameData SpecialLevelData { get; } = new();
    public LineUpGameData LineUpData { get; } = new();
    public MapGameData MapData { get; } = new();
    public MaskGameData MaskData { get; } = new();
    public PlayerGameData PlayerData { get; } = new();
    public QuestGameData QuestData { get; } = new();
    public RallyGameData RallyData { get; } = new();
    public ReinforceGameData ReinforceData { get; } = new();
    public RandomGameData RandomData { get; } = new();
    public ReconGameData ReconData { get; } = new();
    public SeasonGameData SeasonData { get; } = new();
    public GiftGameData GiftData { get; } = new();
    public AdShopGameData AdShopData { get; } = new();
    public SkillGameData SkillData { get; } = new();
    public TechLappingData TechLapping { get; } = new();
    public ThroneWarGameData ThroneWarData { get; } = new();
    public UnLockGameData UnlockData { get; } = new();
    public VipGameData vipGameData { get; } = new();

    /// <summary>At every connection. The holders not named here are started by their own managers.</summary>
    public void Init()
    {
        Unknown.Forget();
        LineUpData.Init();
        QuestData.Init();
        CityDefenseData.Init();
        ArenaData.Init();
        SpecialLevelData.Init();
    }
}
