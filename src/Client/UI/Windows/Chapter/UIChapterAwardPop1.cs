namespace UI;

/// <summary>A stage's chest and its contents.</summary>
[Popup("GameChapter/tc2")]
public sealed class UIChapterAwardPop1 : AwardPreviewPopup
{
    [PopupField("Root/sp_1")] Image chest;
    [PopupField("Root/ScrollView/Content")] SceneObject cells;

    protected override void OnShown()
    {
        UIHelper.SetImage(chest, Level.ChestPicture);
        UIHelper.FillList(cells, Level.Award, (cell, reward) => UIItemNewUtils.SetData(cell, reward));
    }
}
