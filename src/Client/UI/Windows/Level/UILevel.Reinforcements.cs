using Dizi.Game.Utils;
using UI.Utils;

namespace Dizi.UI;

// Charges refill during a fight. The card calls a soldier to the flag; a tap on the field moves the flag there first.
public sealed partial class UILevel
{
    public const string AutoFightPrefKey = "DiziAutoFight";

    const int SpawnRow = 3, AutoIntervalRow = 515;
    const float TapReach = 100;

    [PopupField("Root/BattleIn/Layout/Spawn")] SceneObject _spawnCardNode;
    [PopupField("Root/BattleIn/Layout/Spawn/Image")] Image spawnPicture;
    [PopupField("Root/BattleIn/Layout/Spawn/Mask")] Image _spawnCDMask;
    [PopupField("Root/BattleIn/Auto")] Image autoButton;

    readonly List<SceneObject> hits = [];
    int _cfgSpawnArmy, _cfgSpawnCD, _cfgSpawnMax, _curSpawnAbleCount, _battleSpawnCount;
    float _curSpawnCDTime, autoInterval, sinceAutoSpawn;
    bool _autoFight;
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
            _cfgSpawnArmy = kind * 1000 + (TableSet.Current.ArmyLevel(kind, LPlayer.I.GetMainCityLevel())?.SoldierStar ?? 1);
            (_cfgSpawnCD, _cfgSpawnMax, _curSpawnAbleCount) = (seconds, most, start);
        }
        else
        {
            D.Error("召唤增员配置异常");
        }

        if (CH<CArmy>.I(_cfgSpawnArmy) is { } army)
            UICmpTools.SetSoldierIconImg(spawnPicture, army.Icon);
        else
            D.Error($"召唤增员Army配置ID未找到 armyId={_cfgSpawnArmy}");
    }

    void InitAuto()
    {
        autoButton.SceneObject.Active = MenuOepnUtils.CheckFuncOpenState("Automatic_combat");
        (autoInterval, sinceAutoSpawn) = ((float)(CH<CR8Config>.I(AutoIntervalRow)?.Val ?? 0), 0);
        SetAutoFight(autoButton.SceneObject.Active && GamePlayerPrefs.GetBoolByRole(AutoFightPrefKey));
    }

    void ToggleAutoFight()
    {
        SetAutoFight(!_autoFight);
        GamePlayerPrefs.SetByRole(AutoFightPrefKey, _autoFight);
        Battle.PlayerArmyHeroSkillAutoFight(_autoFight);
    }

    void SetAutoFight(bool isOn)
    {
        _autoFight = isOn;
        Theme.Recolor(autoButton, isOn ? "green" : "night");
        autoButton.SceneObject.Child("On").Active = isOn;
    }

    void StartSpawnCoolDown()
    {
        (_curSpawnCDTime, _battleSpawnCount) = (0, 0);
        ShowCharges();
    }

    void UpdateSpawnCoolDown(float deltaTime)
    {
        if (_autoFight && (sinceAutoSpawn += deltaTime) >= autoInterval && _curSpawnAbleCount > 0 && TrySpawn()) sinceAutoSpawn -= autoInterval;
        if (_curSpawnAbleCount >= _cfgSpawnMax) return;

        _curSpawnCDTime += deltaTime;
        if (_curSpawnCDTime >= _cfgSpawnCD)
        {
            _curSpawnCDTime -= _cfgSpawnCD;
            _curSpawnAbleCount++;
            ShowCharges();
        }

        ShowRecharge();
    }

    void ShowCharges()
    {
        var count = _spawnCardNode.Get<Text>("num/text");
        count.Value = $"{_curSpawnAbleCount}";
        LackColor.Show(count, _curSpawnAbleCount < 1);
        LackColor.Show(_spawnCardNode.Get<Text>("num/x"), _curSpawnAbleCount < 1);
        _spawnCardNode.Child("Image/Grey").Active = _curSpawnAbleCount < 1;
        _spawnCardNode.Get<Image>("iconBg").Enabled = _curSpawnAbleCount > 0;
        ShowRecharge();
    }

    void ShowRecharge() => _spawnCDMask.Fill = _curSpawnAbleCount >= _cfgSpawnMax ? 0 : 1 - _curSpawnCDTime / _cfgSpawnCD;

    /// <summary>The flag moves even when no charge is left.</summary>
    bool TrySpawn(Vector3? place = null)
    {
        if (!Battle.IsFighting || !MenuOepnUtils.IsPassFirstGameLevel) return false;

        if (IsSpawnGuideStage && UIGuid.HaveWakeGuid()) WndMgr.Hide<UIGuid>();
        GameLevelMgr.I.playerArmy.SetSpawnFlag(true, place);
        if (_curSpawnAbleCount < 1) return false;

        GameLevelMgr.I.playerArmy.SpawnRuntimeSolider(_cfgSpawnArmy);
        _curSpawnAbleCount--;
        _battleSpawnCount++;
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
