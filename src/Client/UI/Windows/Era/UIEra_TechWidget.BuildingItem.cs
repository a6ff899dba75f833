using Game.Data;
using BuildingTechInfo = Dizi.Game.Data.BuildingTechInfo;

namespace UI;

public sealed partial class UIEra_TechWidget
{
    /// <summary>The tile of one technology in a tree.</summary>
    public sealed class BuildingItem(SceneObject root, int typeID) : UIWidgetBase(root)
    {
        [PopupField("Normal")] SceneObject m_ObjNormalRoot;
        [PopupField("Lock")] SceneObject m_ObjLockRoot;
        [PopupField("Normal/lab_1")] Text m_LabLv;
        [PopupField("Normal/sp_jdt_di")] Slider m_ProTime;
        [PopupField("Normal/sp_jdt_di/lab_time")] Text m_LabTime;
        [PopupField("Normal/sp_red")] SceneObject m_ObjRedPoint;
        [PopupField("Normal/sp_up")] SceneObject m_ObjLevelUpTips;
        [PopupField("Normal/complete")] SceneObject m_complete;
        [PopupField("Normal/star")] SceneObject m_star;
        [PopupField("Normal/tips")] SceneObject m_tips;
        [PopupField("Normal/UI_UIEra_guangquan")] SceneObject halo;

        BuildingTechInfo Tech => Research.Of(typeID);

        public void Refresh()
        {
            if (Tech.GetCfg() is not { } row)
            {
                D.Error($"Tech build SetInfo:{typeID} techCfg is is null");
                return;
            }

            bool isOpen = TechPanel.IsActiveTech(typeID);
            (m_ObjNormalRoot.Active, m_ObjLockRoot.Active) = (isOpen, !isOpen);
            ShowFace(isOpen ? m_ObjNormalRoot : m_ObjLockRoot, row);
            if (isOpen) ShowState();
        }

        public void UpdateTime()
        {
            if (Tech.IsRunning) Tech.ShowProgress(m_ProTime, m_LabTime);
        }

        protected override void OnInit()
        {
            m_ObjNormalRoot.OnClick(() => Tech.OpenLevelUp());
            m_ObjLockRoot.OnClick(() => Tech.OpenLevelUp());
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

        void ShowState()
        {
            var lapping = GameData.I.TechLapping;
            bool isKnown = Tech.IsClicked && !Tech.IsRunning, isLast = isKnown && Tech.NextRow == null;
            bool canBeRefined = isLast && lapping.IsHaveLapping(typeID);
            int tasksDone = lapping.GetTaskCompleteNum(typeID);

            m_LabLv.Value = $"{Tech.CurLevel}/{Tech.MaxLevel}";
            m_ObjNormalRoot.Child("lab_2").Active = !Tech.IsRunning && !canBeRefined;
            m_ProTime.SceneObject.Active = Tech.IsRunning;
            m_ObjRedPoint.Active = !Tech.IsClicked && !Tech.IsRunning;
            m_ObjLevelUpTips.Active = isKnown && Tech.CanStart;
            m_complete.Active = isLast && !canBeRefined;
            m_star.Active = halo.Active = canBeRefined;
            m_tips.Active = canBeRefined && tasksDone != TechLappingData.MAX_TASK;
            for (int star = 1; star <= TechLappingData.MAX_TASK; star++) m_star.Child($"unactivate{star}/activate").Active = star <= tasksDone;
            UpdateTime();
        }
    }
}
