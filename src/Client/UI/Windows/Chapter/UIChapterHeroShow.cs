using Dizi.UI;

namespace UI;

/// <summary>Introduces the soldier that a stage has unlocked.</summary>
[Popup("GameChapter/fte_talk")]
public sealed class UIChapterHeroShow : AnnouncementPopup
{
    [PopupField("Root/black_bg/hero_icon")] Image picture;
    [PopupField("Root/black_bg/sp_di/Image")] Text soldierName;
    [PopupField("Root/black_bg/soldier_des")] Text description;
    [PopupField("Root/black_bg/text")] Text advice;

    protected override void OnShown()
    {
        if (Data is not UIChapterAwardData { levelCfg: { AwardKind: AwardKind.Soldier, NewSoldier: { } soldier } })
            return;

        UICmpTools.SetSoldierPicture(picture, soldier.Picture, asyncMode: false);
        soldierName.Value = LocalizationMgr.Get(soldier.Name);
        description.Value = LocalizationMgr.Get(soldier.Desc);
        advice.Value = LocalizationMgr.Get(soldier.RecommendDesc);
        advice.SceneObject.Active = advice.Value != description.Value;
    }
}
