using UI.Utils;

namespace Dizi.UI;

public sealed partial class UILevel
{
    public const string AutoFightPrefKey = "DiziAutoFight";

    [PopupField("Root/BattleIn/Auto")] LevelAutoFight autoFight;
}

/// <summary>The switch that lets heroes cast their skills, and reinforcements come, by themselves.</summary>
public sealed class LevelAutoFight(SceneObject root) : LevelPart(root)
{
    const int IntervalRow = 515;

    [PopupField("")] Image image;
    [PopupField("On")] SceneObject check;

    float autoInterval, sinceAutoSpawn;

    public bool IsOn { get; private set; }

    public override void OnPreparing() => InitAuto();

    public override void OnFightUpdate(float deltaTime)
    {
        if (!IsOn) return;

        sinceAutoSpawn += deltaTime;
        if (sinceAutoSpawn < autoInterval || !Window.Reinforcements.HasCharge) return;

        sinceAutoSpawn -= autoInterval;
        Window.Reinforcements.TrySpawn();
    }

    protected override void OnLoad() => rootObj.OnClick(ToggleAutoFight);

    void InitAuto()
    {
        rootObj.Active = MenuOepnUtils.CheckFuncOpenState("Automatic_combat");
        autoInterval = (float)(CH<CR8Config>.I(IntervalRow)?.Val ?? 0);
        sinceAutoSpawn = 0;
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
        IsOn = check.Active = isOn;
        Theme.Recolor(image, isOn ? "green" : "night");
    }
}
