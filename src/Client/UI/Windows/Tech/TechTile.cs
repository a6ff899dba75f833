using BuildingTechInfo = Dizi.Game.Data.BuildingTechInfo;

namespace UI;

/// <summary>A technology with its icon and level, and a mark if it can be upgraded. Clicking it opens its window.</summary>
public abstract class TechTile(SceneObject root, int typeID = 0) : UIWidgetBase(root)
{
    [PopupField("Normal")] protected SceneObject m_ObjNormalRoot;
    [PopupField("Lock")] SceneObject objLockRoot;
    [PopupField("Normal/lab_1")] Text labLv;
    [PopupField("Normal/lab_2")] protected SceneObject title;
    [PopupField("Normal/sp_jdt_di")] Slider progress;
    [PopupField("Normal/sp_jdt_di/lab_time")] Text labTime;
    [PopupField("Normal/sp_red")] SceneObject objRedPoint;
    [PopupField("Normal/sp_up")] SceneObject objLevelUpTips;

    /// <summary>The technology to show. Call <see cref="Refresh"/> after changing it.</summary>
    public int m_TypeID { get; set; } = typeID;

    protected BuildingTechInfo Tech => Research.Of(m_TypeID);

    protected abstract bool IsOpen { get; }

    public void Refresh()
    {
        if (Tech.GetCfg() is not { } row)
        {
            D.Error($"Tech build SetInfo:{m_TypeID} techCfg is is null");
            return;
        }

        m_ObjNormalRoot.Active = IsOpen;
        objLockRoot.Active = !IsOpen;
        ShowFace(IsOpen ? m_ObjNormalRoot : objLockRoot, row);
        if (IsOpen) ShowState();
    }

    public void UpdateTime()
    {
        if (Tech.IsRunning) Tech.ShowProgress(progress, labTime);
    }

    protected override void OnInit()
    {
        m_ObjNormalRoot.OnClick(() => Tech.OpenLevelUp());
        objLockRoot.OnClick(() => Tech.OpenLevelUp());
    }

    /// <summary>
    /// Shows the level and marks: a red dot if the technology is new to the player, otherwise an arrow if it can be upgraded.
    /// </summary>
    protected virtual void ShowState()
    {
        labLv.Value = $"{Tech.CurLevel}/{Tech.MaxLevel}";
        title.Active = !Tech.IsRunning;
        progress.SceneObject.Active = Tech.IsRunning;
        objRedPoint.Active = !Tech.IsClicked && !Tech.IsRunning;
        objLevelUpTips.Active = Tech.IsClicked && Tech.CanStart;
        UpdateTime();
    }

    void ShowFace(SceneObject face, CR8Tech row)
    {
        face.Get<Text>("lab_2").Value = Tech.Name;
        Tech.ShowIcon(face.Get<Image>("sp_jz"));
        face.Child("sp_icon").Active = row.SpecialIcon != 0;
        if (row.SpecialIcon == 0) return;

        UIHelper.SetImage(face.Get<Image>("sp_icon"), row.SpecialIcon, Research.IconFolder);
        face.Get<Text>("sp_icon/num").Value = $"{row.SpecialValue}";
    }
}
