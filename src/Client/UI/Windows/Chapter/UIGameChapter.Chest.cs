using Dizi.Game.FakeHand;

namespace UI;

// The chest with the idle reward, which fills over time.
public sealed partial class UIGameChapter
{
    SceneObject? hookBoxBubbleNode;

    static void OpenHookBox()
    {
        GameAudio.PlayAudio(AudioID.UIGeneric);
        WndMgr.Show<UIFakeWarReward>(new UIFakeWarRewardPopData());
    }

    void SetHookBox()
    {
        if (Find("HookBoxNode").Alive is not { } chest) return;

        chest.Active = MenuOepnUtils.CheckFuncOpenState("Unlock_Chest_Show");
        chest.Child("BuildingTouch").OnClick(OpenHookBox);
        chest.Child("BuildingTouch").GetOrAdd<HoverLight>().Picture = chest.Child("Building").RectTransform;
        chest.Child("Building/Gif_tips/tips_di").OnClick(OnClickHookBubble);
        hookBoxBubbleNode = chest.Child("Building/Gif_tips");
        RefreshHookBubble();
    }

    void RefreshHookBubble() => hookBoxBubbleNode.Alive?.Active = FakeWarManage.I.fakeWarReward?.IsCanShowMainCityHookBubble() == true;

    void OnClickHookBubble()
    {
        hookBoxBubbleNode.Alive?.Active = false;
        FakeWarManage.I.Collect();
    }
}
