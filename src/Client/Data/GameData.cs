namespace Game.Data;

/// <summary>Entry point to the client's data holders.</summary>
public sealed class GameData : Ins<GameData>
{
    public ActivityGameData ActivityData => ActivityGameData.I;
    public AdEventGameData AdEventData => AdEventGameData.I;
    public AllianceGameData AllianceData => AllianceGameData.I;
    public AllianceGiftGameData AllianceGiftData => AllianceGiftGameData.I;
    public AllianceMobilizeGameData AllianceMobilizeData => AllianceMobilizeGameData.I;
    public AllianceShopGameData AllianceShopData => AllianceShopGameData.I;
    public AllianceTechGameData AllianceTechData => AllianceTechGameData.I;
    public ArenaGameData ArenaData => ArenaGameData.I;
    public AutoMergeGameData MergeGameData => AutoMergeGameData.I;
    public BindGameData BindData => BindGameData.I;
    public BuildSeatData BuildSeat => BuildSeatData.I;
    public ChronicleGameData ChronicleData => ChronicleGameData.I;
    public CityDefenseGameData CityDefenseData => CityDefenseGameData.I;
    public CurrencyGameData CurrencyData => CurrencyGameData.I;
    public TaskGameData TaskData => TaskGameData.I;
    public FightHeroData FightHeroData => FightHeroData.I;
    public GMGameData GMData => GMGameData.I;
    public HeroGameData HeroData => HeroGameData.I;
    public HomeGameData HomeData => HomeGameData.I;
    public InterstitialAdGameData AdData => InterstitialAdGameData.I;
    public LevelGameData LevelData => LevelGameData.I;
    public SpecialLevelGameData SpecialLevelData => SpecialLevelGameData.I;
    public LineUpGameData LineUpData => LineUpGameData.I;
    public MapGameData MapData => MapGameData.I;
    public MaskGameData MaskData => MaskGameData.I;
    public PlayerGameData PlayerData => PlayerGameData.I;
    public QuestGameData QuestData => QuestGameData.I;
    public RallyGameData RallyData => RallyGameData.I;
    public ReinforceGameData ReinforceData => ReinforceGameData.I;
    public RandomGameData RandomData => RandomGameData.I;
    public ReconGameData ReconData => ReconGameData.I;
    public SeasonGameData SeasonData => SeasonGameData.I;
    public GiftGameData GiftData => GiftGameData.I;
    public AdShopGameData AdShopData => AdShopGameData.I;
    public SkillGameData SkillData => SkillGameData.I;
    public TechLappingData TechLapping => TechLappingData.I;
    public ThroneWarGameData ThroneWarData => ThroneWarGameData.I;
    public UnLockGameData UnlockData => UnLockGameData.I;
    public VipGameData vipGameData => VipGameData.I;

    public void Init()
    {
        Unknown.ClearReported();
        LineUpData.Init();
        QuestData.Init();
        CityDefenseData.Init();
        ArenaData.Init();
        SpecialLevelData.Init();
    }
}
