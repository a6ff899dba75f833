using DeepUI;
using UI;

namespace Testing.City;

public sealed class DragonFlightTests
{
    [Fact]
    public void The_dragon_flies_when_its_hole_is_first_opened_and_a_guide_leads_into_it() => Play.AtStage(28, game =>
    {
        const int food = 11151006;
        game.UntilHud();
        game.Give(food, 1000);
        UIMainPopup.I!.TrySwitch("Skill");
        game.Within(10, () => game.IsShown("BuildingTouch_3"));
        game.Seconds(1);
        game.Click("BuildingTouch_3");
        game.Within(5, () => PopupManager.I.FindPopup<UIMainCityAni>() != null);
        game.Seconds(1.2f);
        Tour.Add("dragon-flight");
        game.Within(10, () => PopupManager.I.FindPopup<UIMainCityAni>() == null);

        FollowFinger(game, "BuildingTouch_3");
        game.Within(10, () => PopupManager.I.FindPopup<UIDragon>() != null);
        FollowFinger(game, "btn_upgrade");
        FollowFinger(game, "BtnClose");
        game.Within(10, () => PopupManager.I.FindPopup<UIDragon>() == null && WndMgr.Get<UIGuid>()?.Target == null);

        game.Seconds(1);
        game.Click("BuildingTouch_3");
        game.Within(10, () => PopupManager.I.FindPopup<UIDragon>() != null);
    }, window: true);

    static void FollowFinger(PlayDriver game, string target)
    {
        game.Within(5, () => WndMgr.Get<UIGuid>()?.Target?.Name == target);
        game.Seconds(1);
        Tour.Add($"dragon-flight-{target}");
        game.Tap(game.PlaceOf(WndMgr.Get<UIGuid>()!.Target!));
    }
}
