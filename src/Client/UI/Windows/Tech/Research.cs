using Dizi;
using Dizi.Game.Data;
using LevelGameData = Game.Data.LevelGameData;

namespace UI;

/// <summary>Common functions of the research windows, for displaying technologies and for the player's actions.</summary>
static class Research
{
    public const string IconFolder = "BuildingTech";

    public static BuildingTechData Techs => BuildingTechData.I;

    public static BuildingTechInfo Castle => Of(TechType.Castle);

    public static BuildingTechInfo Of(int type) =>
        Techs.Find(type) ?? throw new ArgumentException($"There is no technology of type {type}.");

    public static string LevelText(int level) => LocalizationMgr.Format("Build_Seat_Desc_1", level);

    /// <summary>Text with the soldiers' bonus at the given castle level.</summary>
    public static string CastleBonus(int level)
    {
        var row = CH<CArmyLevel>.RawList().FirstOrDefault(each => each.CityLevel == level);
        double percent = (row?.AttributeShow ?? 0) / 100.0;
        return $"+{percent:0.#}%";
    }

    /// <summary>Formats a technology's bonus. Ratios are stored in ten-thousandths, and shown as percentages with two decimals.</summary>
    public static string ValueText(int propertyId, int value) => IsRatio(propertyId) ? $"{value / 10_000.0:P2}" : $"{value}";

    /// <summary>Like <see cref="ValueText"/>, but without trailing zeros in percentages.</summary>
    public static string ShortValueText(int propertyId, int value) => IsRatio(propertyId) ? $"{value / 100.0:0.##}%" : $"{value}";

    public static string PropertyName(int propertyId) => LocalizationMgr.Get(CH<CBuffProperty>.I(propertyId)?.Desc) ?? "";

    /// <summary>Announces finished research and the power gained, until the listener's events are unregistered.</summary>
    public static void AnnounceResults(object listener)
    {
        EventMgr.RegisterEvent(TEventType.TechTimeOver, AnnounceLevel, listener);
        EventMgr.RegisterEvent(TEventType.PlayerPowerChange, AnnouncePower, listener);
    }

    static bool IsRatio(int propertyId) => CH<CBuffProperty>.I(propertyId)?.ValueType == 1;

    static void AnnounceLevel(int type)
    {
        AudioMgr.Instance.Alive?.PlaySound(GameAudioID.ui_gear_complete);
        BuffActiveSuccTips.I.FloatMsg(LocalizationMgr.Format("Build_Seat_Desc_14", Of(type).Name));
    }

    static void AnnouncePower(long change)
    {
        if (change > 0) PowerFloatTips.I.FloatPower(LPlayer.I.TotalPower - change, LPlayer.I.TotalPower);
    }

    extension(CR8Tech row)
    {
        /// <summary>Names of the features that the level unlocks in addition to its bonuses.</summary>
        public IEnumerable<string> Modules => row.AddModuleDesc.Where(key => key != "empty").Select(key => LocalizationMgr.Get(key));

        /// <summary>The price for this player, without zero entries.</summary>
        public List<CValTypId_isi> Costs => SpeedUpHelper.CostOf(row).FindAll(cost => cost.Val > 0);

        /// <summary>Formats a value like the row's bonus at the given index.</summary>
        public string BonusText(int index, int value)
        {
            string text = ValueText(row.AddBuffProperty[index], value);
            return row.Unit.ElementAtOrDefault(index) is { } unit ? LocalizationMgr.Format(unit, text) : text;
        }
    }

    extension(BuildingTechInfo tech)
    {
        public CR8Tech Row =>
            tech.GetCfg() ?? throw new InvalidDataException($"Technology {tech.Type} has no row for level {tech.CurLevel}.");

        /// <summary>Null at the last level.</summary>
        public CR8Tech? NextRow => tech.GetCfg(tech.CurLevel + 1);

        public bool IsRunning => tech.EndStamp != 0;

        /// <summary>In milliseconds.</summary>
        public long TimeLeft => Math.Max(0, tech.EndStamp - GameTime.Time);

        /// <summary>Duration of the next level before any bonuses, in milliseconds.</summary>
        public long FullTime => tech.Row.TimeCost * 1000L;

        public float Progress => 1 - (float)tech.TimeLeft / Math.Max(1, tech.FullTime);

        public bool MeetsConditions => tech.CheckLevelLimit() && tech.CheckPrecondition();

        public bool CanStart => !tech.IsRunning && tech.MeetsConditions && tech.CheckRssCond() && Techs.HasFreeQueue();

        /// <summary>
        /// Number of consecutive levels that take no time, whose required stage the player has reached, and whose total price they can
        /// afford.
        /// </summary>
        public int AffordableLevels
        {
            get
            {
                PlayerAssetsMgr.I.GetCurAssetAndItem(out var items, out var currencies);
                for (int levels = 0; ; levels++)
                {
                    if (tech.GetCfg(tech.CurLevel + levels) is not { TimeCost: 0 } row) return levels;
                    if (tech.GetCfg(row.Level + 1) == null || LevelGameData.I.CurrGameLevel < row.Limit) return levels;
                    if (PlayerAssetsMgr.I.HaveAssets(row.Costs, items, currencies) != "") return levels;

                    PlayerAssetsMgr.I.CalAssets(row.Costs, items, currencies);
                }
            }
        }

        public void ShowIcon(Image image) => UIHelper.SetImage(image, tech.Row.Icon, IconFolder, asyncMode: false);

        public void ShowProgress(Slider bar, Text timeLeft)
        {
            bar.Value = tech.Progress;
            timeLeft.Value = UIHelper.GetFormatTime(tech.TimeLeft);
        }

        /// <param name="autoBuy">
        /// Whether to finish immediately. Diamonds then pay for the time and the entire price, even if the player has the resources.
        /// </param>
        public void Start(bool autoBuy = false) =>
            MessageMgr.SendOnce(new ResearchCityTechReq { techTypeId = tech.Type, autoBuy = autoBuy });

        /// <summary>Starts the next level. If there is no free queue, shows the current research and returns false.</summary>
        public bool TryStart()
        {
            bool hasFreeQueue = Techs.HasFreeQueue();
            if (hasFreeQueue)
                tech.Start();
            else
                tech.OpenQueues();
            return hasFreeQueue;
        }

        public void OpenLevelUp()
        {
            var request = new UIBuildingTechLevelUp.CreateData { TechTypeID = tech.Type };
            if (!PopupManager.I.UpdateData<UIBuildingTechLevelUp>(request))
                PopupManager.I.ShowDialog<UIBuildingTechLevelUp>(request);
        }

        public void OpenQueues() =>
            PopupManager.I.ShowDialog<UIBuildingTechQueue>(new UIBuildingTechQueue.CreateData { TechTypeID = tech.Type });

        public void OpenSpeedUp() => PopupManager.I.ShowPanel<UISpeedUp>(new SpeedUpData
        {
            Title = LocalizationMgr.Get("Barrack_Conscription_Text_11"),
            GetEndTime = () => Of(tech.Type).EndStamp,
            TotalTime = tech.FullTime,
            MsgCallback = seconds => new ResearchCityTechAccuReq { techTp = (uint)tech.Type, seconds = (uint)seconds },
            MsgAckType = TEventType.ResearchCityTechAccuAck,
        });

        /// <summary>Offers to finish the running research for diamonds.</summary>
        public void ConfirmFinish()
        {
            if (!tech.IsRunning || MessageMgr.IsAnswerPending(typeof(ResearchCityTechAccuAck))) return;

            var request = new ResearchCityTechAccuReq
            {
                techTp = (uint)tech.Type,
                seconds = (uint)(tech.TimeLeft / 1000),
                useDiamond = true,
            };
            UIHelper.CostGoldToDo(Finish, SpeedUpHelper.CalcTimeCost(tech.TimeLeft), openComfirmBtn: true);

            // The research may have ended while the question was open.
            void Finish(bool agreed)
            {
                if (agreed && tech.IsRunning) MessageMgr.Send(request);
            }
        }
    }
}
