/*
 * Keeps a small stock of soldiers that can be called during a fight. InitSpawnLogic reads the
 * settings and fills the stock in preparation, StartSpawnCoolDown sets the clock to zero, and
 * LateUpdate then drives UpdateSpawnCoolDown and WatchFieldTaps. The card, a tap and auto-fight
 * all end in TrySpawn, which spends curSpawnAbleCount. ShowCharges has to follow each change of
 * that count.
 */
using Dizi.Game.Utils;
using UI.Utils;

namespace Dizi.UI;

// Charges refill during a fight. The card calls a soldier to the flag; a tap on the field moves the flag there first.
public sealed partial class UILevel
{
    public const string AutoFightPrefKey = "DiziAutoFight";

    const int SpawnRow = 3, AutoIntervalRow = 515;
    const float TapReach = 100;

    [PopupField("Root/BattleIn/Layout/Spawn")] SceneObject spawnCardNode;
    [PopupField("Root/BattleIn/Layout/Spawn/Image")] Image spawnPicture;
    [PopupField("Root/BattleIn/Layout/Spawn/Mask")] Image spawnCDMask;
    [PopupField("Root/BattleIn/Auto")] Image autoButton;

    /// <summary>
    /// One list reused for each tap.
    /// </summary>
    readonly List<SceneObject> hits = [];
    int cfgSpawnArmy, cfgSpawnCD, cfgSpawnMax, curSpawnAbleCount, battleSpawnCount;
    float curSpawnCDTime, autoInterval, sinceAutoSpawn;
    bool autoFight;
    /// <summary>
    /// Null while no press is pending, so a release whose press wasn't seen here does nothing.
    /// </summary>
    Vector2? pressedAt;

    void BindReinforcements()
    {
        spawnPicture.SceneObject.OnClick(() => TrySpawn());
        // The guide's click goes straight to SpawnAt, since TouchSpawnHandler turns taps away
        // while a guide is awake.
        passClickForSpawnGuide.AddListener(EventTriggerType.Click, (_, pointer) => SpawnAt(pointer.Position));
        autoButton.SceneObject.OnClick(ToggleAutoFight);
    }

    void InitSpawnLogic()
    {
        GameLevelMgr.I.playerArmy.ClearRuntimeSolider();
        // The row must hold exactly four numbers. With any other length the fields keep what they
        // had.
        if (CH<CR8Config>.I(SpawnRow)?.Array is [var kind, var seconds, var most, var start])
        {
            // Kind 3 with star 2 gives army 3002; without a row for the city level, star 1 is used
            // and gives 3001.
            cfgSpawnArmy = kind * 1000 + (TableSet.Current.ArmyLevel(kind, LPlayer.I.GetMainCityLevel())?.SoldierStar ?? 1);
            cfgSpawnCD = seconds;
            cfgSpawnMax = most;
            curSpawnAbleCount = start;
        }
        else
        {
            D.Error("召唤增员配置异常");
        }

        if (CH<CArmy>.I(cfgSpawnArmy) is { } army)
            UICmpTools.SetSoldierIconImg(spawnPicture, army.Icon);
        else
            D.Error($"召唤增员Army配置ID未找到 armyId={cfgSpawnArmy}");
    }

    void InitAuto()
    {
        autoButton.SceneObject.Active = MenuOepnUtils.CheckFuncOpenState("Automatic_combat");
        (autoInterval, sinceAutoSpawn) = ((float)(CH<CR8Config>.I(AutoIntervalRow)?.Val ?? 0), 0);
        SetAutoFight(autoButton.SceneObject.Active && GamePlayerPrefs.GetBoolByRole(AutoFightPrefKey));
    }

    void ToggleAutoFight()
    {
        SetAutoFight(!autoFight);
        // Saved here and not in SetAutoFight, so that InitAuto can switch auto-fight off without
        // changing the player's choice.
        GamePlayerPrefs.SetByRole(AutoFightPrefKey, autoFight);
        Battle.PlayerArmyHeroSkillAutoFight(autoFight);
    }

    void SetAutoFight(bool isOn)
    {
        autoFight = isOn;
        Theme.Recolor(autoButton, isOn ? "green" : "night");
        autoButton.SceneObject.Child("On").Active = isOn;
    }

    /// <summary>
    /// Leaves the charges as InitSpawnLogic set them, so that must have run before.
    /// </summary>
    void StartSpawnCoolDown()
    {
        (curSpawnCDTime, battleSpawnCount) = (0, 0);
        ShowCharges();
    }

    void UpdateSpawnCoolDown(float deltaTime)
    {
        // Time adds up while auto-fight is on, even with no charge left, so a new charge can be
        // used at once. Taking off the interval instead of clearing keeps the excess: 2.1 with an
        // interval of 2 leaves 0.1.
        if (autoFight && (sinceAutoSpawn += deltaTime) >= autoInterval && curSpawnAbleCount > 0 && TrySpawn())
            sinceAutoSpawn -= autoInterval;
        // A full stock stops the clock; it goes on from the same point after the next call.
        if (curSpawnAbleCount >= cfgSpawnMax) return;

        curSpawnCDTime += deltaTime;
        if (curSpawnCDTime >= cfgSpawnCD)
        {
            curSpawnCDTime -= cfgSpawnCD;
            curSpawnAbleCount++;
            ShowCharges();
        }

        ShowRecharge();
    }

    void ShowCharges()
    {
        var count = spawnCardNode.Get<Text>("num/text");
        count.Value = $"{curSpawnAbleCount}";
        LackColor.Show(count, curSpawnAbleCount < 1);
        LackColor.Show(spawnCardNode.Get<Text>("num/x"), curSpawnAbleCount < 1);
        spawnCardNode.Child("Image/Grey").Active = curSpawnAbleCount < 1;
        spawnCardNode.Get<Image>("iconBg").Enabled = curSpawnAbleCount > 0;
        ShowRecharge();
    }

    /// <summary>
    /// The mask covers the share still to wait: 2 of 8 seconds gives 0.75. A full stock returns 0
    /// before the division.
    /// </summary>
    void ShowRecharge() => spawnCDMask.Fill = curSpawnAbleCount >= cfgSpawnMax ? 0 : 1 - curSpawnCDTime / cfgSpawnCD;

    /// <summary>The flag moves even when no charge is left.</summary>
    bool TrySpawn(Vector3? place = null)
    {
        if (!Battle.IsFighting || !MenuOepnUtils.IsPassFirstGameLevel) return false;

        if (IsSpawnGuideStage && UIGuid.HaveWakeGuid()) WndMgr.Hide<UIGuid>();
        GameLevelMgr.I.playerArmy.SetSpawnFlag(true, place);
        if (curSpawnAbleCount < 1) return false;

        GameLevelMgr.I.playerArmy.SpawnRuntimeSolider(cfgSpawnArmy);
        curSpawnAbleCount--;
        battleSpawnCount++;
        ShowCharges();
        return true;
    }

    void WatchFieldTaps()
    {
        // The press is stored before the release is tested, so a tap that falls within one frame
        // still counts.
        if (Input.PointerDown) pressedAt = Input.Pointer;
        if (!Input.PointerUp || pressedAt is not { } start) return;

        pressedAt = null;
        TouchSpawnHandler(start, Input.Pointer);
    }

    void TouchSpawnHandler(Vector2 start, Vector2 end)
    {
        if (!MenuOepnUtils.IsPassFirstGameLevel || UIGuid.HaveWakeGuid()) return;

        if (isBattleGuided) ClearGuideLevelBattleSpawnArmyAndHeroSkill();
        UIInput.Hits(end, hits);
        if (hangUpTips.Active && !hits.Contains(hangUpTips)) hangUpTips.Active = false;
        // A tap on a control or a drag must not move the flag.
        if (hits.Count == 0 && !UIInput.IsDrag(start, end)) SpawnAt(end);
    }

    void SpawnAt(Vector2 pointer)
    {
        if (!Physics.Cast(GameInstance.MainCamera!.RayAt(pointer), out var hit, TapReach, LayerUtils.LAYER_MASK_BATTLE_AREA)) return;

        AudioMgr.Instance.PlaySound(GameAudioID.ui_button_click);
        // The sound comes with any hit on the battle area, even if TrySpawn then refuses. The
        // flag's place is one unit above the point hit.
        TrySpawn(hit.Point + Vector3.UnitY);
    }
}
