namespace UI;

/// <summary>A dragon technology. The selected one has a frame.</summary>
public sealed class UIDragonTechItem : Component
{
    const float RestScale = .8f;
    const float BreathScale = .9f;
    const float BreathSeconds = .8f;

    public SceneObject lockGa, GoSelect, levelGa, effectPlay, effectSelect, redIcon;
    public Text mLevel;
    public Image mIcon;

    Tween? breath;

    /// <param name="tech">May be a preview, which is shown while the button is held.</param>
    public void SetTech(DragonTech tech)
    {
        lockGa.Active = tech.IsLocked;
        levelGa.Active = !tech.IsLocked;
        mLevel.Value = LocalizationMgr.Format("LV_offline", tech.Level);
        UIHelper.SetImage(mIcon, tech.MConfig.IconDragon, "Dragon");
        new RedWidget(redIcon).SetData(tech.ReadToUpdate);
    }

    public void SetSelected(bool isChosen)
    {
        GoSelect.Active = isChosen;
        effectSelect.Active = isChosen;
        breath?.Kill();
        mIcon.Transform.LocalScale = new(RestScale);
        if (isChosen)
            breath = Tween.Scale(mIcon.Transform, new(BreathScale), BreathSeconds).Repeat(-1, back: true);
    }

    public void PlayUpgradeEffect() => UIHelper.Burst(effectPlay);

    protected override void OnDisable() => breath?.Kill();
}
