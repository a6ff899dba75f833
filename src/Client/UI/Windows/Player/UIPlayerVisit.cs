using Dizi.UI;

namespace UI;

public sealed class UIPlayerVisitData : UIData
{
    public long playerTargetID;
}

/// <summary>A visit to a friend. The scene is located far away from the others and has its own camera.</summary>
[Popup("Player/UIPlayerVisit")]
public sealed class UIPlayerVisit : BasePopup
{
    const string Scene = "Assets/q5/Q5R7/Res/UI/Panel/Player/FriendVisit.template";

    [PopupField("btn_upgrade/blue")] SceneObject btnBack;
    [PopupField("RawImage")] RawImage bg;
    [PopupField("Host")] SceneObject host;
    [PopupField("Host/Name")] Text hostName;

    SceneObject? friendVisitGa;
    CameraView? view;

    public override bool PopBackEnabled => true;

    protected override void OnStart() => btnBack.OnClick(() => Close());

    protected override void OnOpenStart()
    {
        long friend = (Data as UIPlayerVisitData)?.playerTargetID ?? 0;
        LFriend.I.VisitFriend(friend);
        var visited = LFriend.I.MyFriends.Find(each => each.summary?.playerId == friend);
        ShowHost(visited?.summary);
        if (ResourceMgr.LoadSceneObject(Scene).Alive is not { } scene) return;

        friendVisitGa = scene;
        scene.Transform.LocalPosition = new(1000, 0, 0);
        FillScreen();
        LBuildingManager.I.RequestBuildingDisplayInfos(friend, buildings => scene.Alive?.Get<CityModel>("City").Show(friend, buildings));
    }

    protected override void OnCloseComplete()
    {
        view?.Dispose();
        friendVisitGa.Alive?.Destroy();
        view = null;
        friendVisitGa = null;
    }

    [PopupEvent(TEventType.ScreenLayoutChanged)]
    void FillScreen()
    {
        view?.Dispose();
        view = null;
        if (friendVisitGa.Alive is { } scene)
            view = new(scene.FindBelow<Camera>()!, bg, new(Screen.Width, Screen.Height));
    }

    void ShowHost(PlayerSummary? friend)
    {
        host.Active = friend != null;
        if (friend != null) hostName.Value = UIHelper.PlainName(friend.head.name);
    }
}
