namespace UI;

public sealed class UIEvoLvUpSuccData : PopupData
{
    public required EvolutionData evolutionData;
}

/// <summary>Shows the new look and the increased strength of a soldier that has just evolved.</summary>
[Popup("Skill/UIEvoLvUpSucc")]
public sealed class UIEvoLvUpSucc : HistoricPopup
{
    const int FanfareSound = 9;

    [PopupField("Root/Paint/Img")] Image picture;
    [PopupField("Root/Title")] Text title;
    [PopupField("Root/Skin")] SceneObject newLook;
    [PopupField("Root/Skill")] SceneObject skill;
    [PopupField("Root/Power/LeftPower")] Text oldPower;
    [PopupField("Root/Power/RightPower")] Text newPower;

    public override bool PopBackEnabled => true;

    protected override void OnLoad() => sceneObject.Child("Root/BG").OnClick(Hide);

    protected override void OnShown()
    {
        var kind = ((UIEvoLvUpSuccData)Data!).evolutionData;
        var row = kind.ConfigData!;
        var last = kind.GetPreMeta(kind.EvoLevel - 1);
        EvolutionUtils.ShowSoldier(picture, title, row);
        newLook.Active = last?.SoldierPhaseIcon != row.SoldierPhaseIcon;
        EvolutionUtils.ShowNewSkill(skill, last, row);
        oldPower.Value = EvolutionUtils.Percent(kind.PowerAt(kind.EvoLevel - 1, last?.Exp ?? 0));
        newPower.Value = EvolutionUtils.Percent(kind.CurPower);
        GameAudio.PlayAudioInQ5R8(FanfareSound);
    }
}
