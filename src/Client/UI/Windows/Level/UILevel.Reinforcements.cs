using Dizi.Game.Utils;
using UI.Utils;

namespace Dizi.UI;

// Charges refill during a fight. The card calls a soldier to the flag; a tap on the field moves the flag there first.
public sealed partial class UILevel
{
    public const string AutoFightPrefKey = "DiziAutoFight";

    const int SpawnRow = 3, AutoIntervalRow = 515;
    const float TapReach = 100;

    [PopupField("Root/BattleIn/Layout/Spawn")] SceneObject spawnCard;
    [PopupField("Root/BattleIn/Layout/Spawn/Image")] Image spawnPicture;
    [PopupField("Root/BattleIn/Layout/Spawn/Mask")] Image spawnMask;
    [PopupField("Root/BattleIn/Auto")] Image autoButton;

    readonly List<SceneObject> hits = [];
    int spawnArmy, secondsPerCharge, mostCharges, charges, spentCharges;
    float recharged, autoInterval, sinceAutoSpawn;
    bool autoFight;
    Vector2? pressedAt;

    void BindReinforcements()
    {
        spawnPicture.SceneObject.OnClick(() => TrySpawn());
        _passClickForSpawnGuide.AddListener(EventTriggerType.Click, (_, pointer) => SpawnAt(pointer.Position));
        autoButton.SceneObject.OnClick(ToggleAutoFight);
    }

    void InitSpawnLogic()
    {
        GameLevelMgr.I.playerArmy.ClearRuntimeSolider();
        if (CH<CR8Config>.I(SpawnRow)?.Array is [var kind, var seconds, var most, var start])
        {
            spawnArmy = kind * 1000 + (TableSet.Current.ArmyLevel(kind, LPlayer.I.GetMainCityLevel())?.SoldierStar ?? 1);
            (secondsPerCharge, mostCharges, charges) = (seconds, most, start);
        }
        else
        {
            D.Error("召唤增员配置异常");
        }

        if (CH<CArmy>.I(spawnArmy) is { } army)
            UICmpTools.SetSoldierIconImg(spawnPicture, army.Icon);
        else
            D.Error($"召唤增员Army配置ID未找到 armyId={spawnArmy}");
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
        GamePlayerPrefs.SetByRole(AutoFightPrefKey, autoFight);
        Battle.PlayerArmyHeroSkillAutoFight(autoFight);
    }

    void SetAutoFight(bool isOn)
    {
        autoFight = isOn;
        Theme.Recolor(autoButton, isOn ? "green" : "night");
        autoButton.SceneObject.Child("On").Active = isOn;
    }

    void StartSpawnCoolDown()
    {
        (recharged, spentCharges) = (0, 0);
        ShowCharges();
    }

    void UpdateSpawnCoolDown(float deltaTime)
    {
        if (autoFight && (sinceAutoSpawn += deltaTime) >= autoInterval && charges > 0 && TrySpawn()) sinceAutoSpawn -= autoInterval;
        if (charges >= mostCharges) return;

        recharged += deltaTime;
        if (recharged >= secondsPerCharge)
        {
            recharged -= secondsPerCharge;
            charges++;
            ShowCharges();
        }

        ShowRecharge();
    }

    void ShowCharges()
    {
        var count = spawnCard.Get<Text>("num/text");
        count.Value = $"{charges}";
        LackColor.Show(count, charges < 1);
        LackColor.Show(spawnCard.Get<Text>("num/x"), charges < 1);
        spawnCard.Child("Image/Grey").Active = charges < 1;
        spawnCard.Get<Image>("iconBg").Enabled = charges > 0;
        ShowRecharge();
    }

    void ShowRecharge() => spawnMask.Fill = charges >= mostCharges ? 0 : 1 - recharged / secondsPerCharge;

    /// <summary>The flag moves even when no charge is left.</summary>
    bool TrySpawn(Vector3? place = null)
    {
        if (!Battle.IsFighting || !MenuOepnUtils.IsPassFirstGameLevel) return false;

        if (IsSpawnGuideStage && UIGuid.HaveWakeGuid()) WndMgr.Hide<UIGuid>();
        GameLevelMgr.I.playerArmy.SetSpawnFlag(true, place);
        if (charges < 1) return false;

        GameLevelMgr.I.playerArmy.SpawnRuntimeSolider(spawnArmy);
        charges--;
        spentCharges++;
        ShowCharges();
        return true;
    }

    void WatchFieldTaps()
    {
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
        if (_hangUpTips.Active && !hits.Contains(_hangUpTips)) _hangUpTips.Active = false;
        if (hits.Count == 0 && !UIInput.IsDrag(start, end)) SpawnAt(end);
    }

    void SpawnAt(Vector2 pointer)
    {
        if (!Physics.Cast(GameInstance.MainCamera!.RayAt(pointer), out var hit, TapReach, LayerUtils.LAYER_MASK_BATTLE_AREA)) return;

        AudioMgr.Instance.PlaySound(GameAudioID.ui_button_click);
        TrySpawn(hit.Point + Vector3.UnitY);
    }
}
