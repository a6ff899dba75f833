namespace UI;

/// <summary>An era in the strip, with its castle, its stars, and its name on a label in the colour of its grade.</summary>
public sealed class EraItem : UIGridItem
{
    public Image Icon, Desk, Lock, NamePaper;
    public Text TextName, RedText;
    public SceneObject SelectLight, StarRoot, RedPoint;

    int era;

    public void SetData(CChapterReward row)
    {
        era = row.Id;
        UIHelper.SetImage(Icon, row.Icon, UIEra.FOLDER_CASTLEICON, asyncMode: false);
        UIHelper.FillList(StarRoot, row.Star);
        Theme.Recolor(NamePaper, row.Star switch { 2 => "blue", 3 => "purple", 4 => "orange", _ => "green" });
        TextName.Value = LocalizationMgr.Get(row.ChapterName);
        Refresh();
    }

    public void Refresh()
    {
        bool isLocked = era > UIEra.Eras.curID;
        foreach (var image in (Image[])[Icon, Desk, .. StarRoot.AllBelow<Image>(inactive: true)])
            image.Grey = isLocked;
        Lock.SceneObject.Active = isLocked;

        int gifts = UIEra.Eras.EraGiftRedCount(era);
        RedPoint.Active = gifts > 0;
        RedText.Value = $"{gifts}";
    }

    public void SetSelected(bool isSelected) => SelectLight.Active = isSelected;
}
