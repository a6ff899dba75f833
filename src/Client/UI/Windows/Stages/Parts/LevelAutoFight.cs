namespace Dizi.UI;

public sealed partial class UILevel
{
    public const string AutoFightPrefKey = "DiziAutoFight";

    [PopupField("Root/BattleIn/Auto")] LevelAutoFight autoFight;
}

/// <summary>Switch for automatic fighting, in which heroes use their skills and reinforcements arrive without the player.</summary>
public sealed class LevelAutoFight(SceneObject root) : LevelPart(root)
{
    const int IntervalRow = 515;

    [PopupField("")] Image image;
    [PopupField("On")] SceneObject check;
    [PopupField("Text")] Text label;

    /// <summary>In seconds.</summary>
    float autoInterval;

    /// <summary>Seconds counted towards the next reinforcement.</summary>
    float timeSinceSpawn;

    public bool IsOn { get; private set; }

    public override void OnPreparing() => InitAuto();

    /// <summary>Applies the switch to the heroes, also when the player returns to a fight.</summary>
    public override void OnFight() => Battle.PlayerArmyHeroSkillAutoFight(IsOn);

    public override void OnFightUpdate(float deltaTime)
    {
        if (!IsOn) return;

        timeSinceSpawn += deltaTime;
        if (timeSinceSpawn < autoInterval || !Window.Reinforcements.HasCharge) return;

        timeSinceSpawn -= autoInterval;
        Window.Reinforcements.TrySpawn();
    }

    protected override void OnLoad() => rootObj.OnClick(ToggleAutoFight);

    /// <summary>Lets the heroes use their skills automatically while the player is away.</summary>
    protected override void OnHidden()
    {
        if (Battle.IsFighting) Battle.PlayerArmyHeroSkillAutoFight(true);
    }

    void InitAuto()
    {
        rootObj.Active = MenuOepnUtils.CheckFuncOpenState("Automatic_combat");
        autoInterval = CH<CR8Config>.I(IntervalRow)?.Val ?? 0;
        timeSinceSpawn = 0;
        SetAutoFight(rootObj.Active && GamePlayerPrefs.GetBoolByRole(UILevel.AutoFightPrefKey));
    }

    void ToggleAutoFight()
    {
        SetAutoFight(!IsOn);
        GamePlayerPrefs.SetByRole(UILevel.AutoFightPrefKey, IsOn);
        Battle.PlayerArmyHeroSkillAutoFight(IsOn);
    }

    void SetAutoFight(bool isOn)
    {
        check.Active = isOn;
        label.Value = LocalizationMgr.Get(isOn ? "Level_auto_skills" : "Level_auto_skills_off");
        IsOn = isOn;
        Theme.Recolor(image, isOn ? "green" : "night");
    }
}
