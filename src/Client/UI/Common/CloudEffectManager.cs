namespace UI;

public enum PlayCloudEffectType { Open, HideOpen }

/// <summary>Controls the clouds that hide a change of scene.</summary>
public sealed class CloudEffectManager : Ins<CloudEffectManager>
{
    static readonly string cloudEffectRes = ResourceDict.UIWndQ5R8("CloudEffect/CloudEffect");

    CloudEffectHandler? handler;

    public void Init() => LoadCloudEffect();

    public void LoadCloudEffect()
    {
        if (handler != null || ResourceMgr.LoadSceneObject(cloudEffectRes).Alive is not { } clouds) return;

        clouds.Active = false;
        clouds.KeepOnLoad();
        handler = clouds.Get<CloudEffectHandler>();
    }

    /// <param name="openShop">Whether news and offers may be shown once the clouds have opened.</param>
    /// <param name="action">Runs when the clouds have opened.</param>
    /// <param name="actionInternal">Runs while the clouds cover the screen. Only for <see cref="PlayCloudEffectType.HideOpen"/>.</param>
    public void PlayerCloudEffect(PlayCloudEffectType type, bool openShop, Action? action = null, Action? actionInternal = null)
    {
        AdEventGameMgr.I.changeSceneRet = !openShop;
        LoadCloudEffect();
        if (handler == null) return;

        handler.SceneObject.Active = true;
        if (type == PlayCloudEffectType.HideOpen)
            handler.PlayCloudEffectHideOpen(action, actionInternal);
        else
            handler.PlayCloudEffect(action);
    }

    /// <summary>0 if the clouds aren't loaded.</summary>
    public int GetCloudSortingOrder() => handler.Alive?.Canvas.SortingOrder ?? 0;

    public void Unload()
    {
        handler.Alive?.SceneObject.Destroy();
        handler = null;
    }
}
