using System.Collections;
using Game.Utils;
using GameData = Game.Data.GameData;

namespace UI;

/// <summary>Names the object that the panel is made around.</summary>
public sealed class UISelectedHeroItemData : UIData;

/// <summary>
/// Lies over the hero whom the player has tapped in the roster, and offers to use them or to read about them. A used hero's card flies
/// into the line-up; when it has arrived, the window around the roster is asked to send the change.
/// </summary>
public sealed class UISelectedHeroItem(UISelectedHeroItemData data) : UIBase(data)
{
    const float FlightSeconds = .8f;
    const string Flies = "IsMove";

    static readonly Vector3 FlightStart = new(0, 180, 0), BesideItem = new(0, -.1f, 0);

    static readonly (string Node, HeroType Quality)[] Glows =
    [
        ("ui_card_green", HeroType.Green),
        ("ui_card_blue", HeroType.Blue),
        ("ui_card_purple", HeroType.Purple),
        ("ui_card_purple_follow", HeroType.Purple),
        ("ui_card_orange", HeroType.Orange),
        ("ui_card_orange_follow", HeroType.Orange),
    ];

    /// <summary>The card that flies. It stands beside the panel, which moves with the roster.</summary>
    [PopupField("Locked")] SceneObject _selectedItem;
    [PopupField("Locked/Buttom/fx")] Animator _animator;

    SceneObject? home;
    long _heroId;
    bool isShow;

    public override string assetPath => "";

    protected override void OnLoad()
    {
        sceneObject.Child("Button/UseBtn").OnClick(OnClickItemUse);
        sceneObject.Child("Button/InfoBtn").OnClick(OnClickItemInfo);
        sceneObject.Child("Icon").OnClick(OnCancleSelectClick);
        _selectedItem.Child("Buttom").OnClick(OnClickLocked);

        home = sceneObject.Parent;
        _selectedItem.SetParent(home);
        _selectedItem.Transform.LocalPosition = FlightStart;
    }

    [PopupEvent(TEventType.ClickHeroItem)]
    void OnClickHeroItem(HeroData hero, RectTransform item)
    {
        _selectedItem.Active = false;
        sceneObject.Transform.Position = item.Position + BesideItem;
        sceneObject.SetParent(item.SceneObject);
        sceneObject.Active = true;
        RefreshHeroItem(hero);
    }

    [PopupEvent(TEventType.InitLineUpItem)]
    void OnInitLineUpItem(bool cardFlies) => isShow = cardFlies;

    [PopupEvent(TEventType.ClickSelectItem)]
    void OnClickSelectItem()
    {
        _animator.SceneObject.Active = true;
        _animator.SetBool(Flies, true);
        RoutineMgr.StopRoutine(nameof(HideSelectedHero));
        RoutineMgr.StartRoutine(HideSelectedHero(), nameof(HideSelectedHero), sceneObject);
    }

    [PopupEvent(TEventType.CloseSelectHeroItem)]
    [PopupEvent(TEventType.DragHeroItem)]
    void OnClickLocked()
    {
        EventMgr.FireEvent(TEventType.CancleSelectHeroItem);
        HideBoth();
    }

    [PopupEvent(TEventType.RefreshHeroData)]
    void HideBoth()
    {
        _selectedItem.Active = false;
        HidePanel();
    }

    /// <summary>At home it outlives the roster's objects.</summary>
    void HidePanel()
    {
        sceneObject.Active = false;
        sceneObject.SetParent(home);
    }

    void RefreshHeroItem(HeroData hero)
    {
        _heroId = hero.HeroId;
        new RosterCard(sceneObject).Show(hero);
        SetLockedHeroInfo(hero);
    }

    void SetLockedHeroInfo(HeroData hero)
    {
        var flying = _animator.SceneObject;
        new RosterCard(flying.Child("Item")).Show(hero);
        flying.Active = true;
        _animator.SetBool(Flies, false);
        foreach (var (node, quality) in Glows) flying.Child(node).Active = (int)quality == hero.Quality;
    }

    void OnClickItemUse()
    {
        if (isShow) _selectedItem.Active = true;
        EventMgr.FireEvent(TEventType.ClickSelectedHeroItem, _heroId);
    }

    void OnClickItemInfo() => PopupManager.I.ShowLayer<HeroShowView>(
        new UIHeroInfoPopData { heroData = GameData.I.HeroData.GetHeroById(_heroId), isGet = true });

    void OnCancleSelectClick()
    {
        EventMgr.FireEvent(TEventType.CancleSelectHeroItem);
        HidePanel();
    }

    IEnumerator HideSelectedHero()
    {
        yield return Wait.Seconds(FlightSeconds);
        _animator.SetBool(Flies, false);
        _animator.SceneObject.Active = false;
        OnClickLocked();
        EventMgr.FireEvent(TEventType.SendSelectHeroReq);
    }
}
