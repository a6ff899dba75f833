namespace UI;

public sealed partial class UIEra_TechWidget
{
    /// <summary>A technology in a tree. Some can be refined after their last level.</summary>
    public sealed class BuildingItem(SceneObject root, int typeID) : TechTile(root, typeID)
    {
        [PopupField("Normal/complete")] SceneObject complete;
        [PopupField("Normal/star")] SceneObject star;
        [PopupField("Normal/tips")] SceneObject tips;
        [PopupField("Normal/UI_UIEra_guangquan")] SceneObject halo;

        protected override bool IsOpen => TechPanel.IsActiveTech(m_TypeID);

        protected override void ShowState()
        {
            base.ShowState();
            var lapping = TechLappingData.I;
            bool isLast = Tech is { IsClicked: true, IsRunning: false, NextRow: null };
            bool canBeRefined = isLast && lapping.IsHaveLapping(m_TypeID);
            int tasksDone = lapping.GetTaskCompleteNum(m_TypeID);

            title.Active &= !canBeRefined;
            complete.Active = isLast && !canBeRefined;
            star.Active = canBeRefined;
            halo.Active = canBeRefined;
            tips.Active = canBeRefined && tasksDone != TechLappingData.MAX_TASK;
            for (int number = 1; number <= TechLappingData.MAX_TASK; number++)
                star.Child($"unactivate{number}/activate").Active = number <= tasksDone;
        }
    }
}
