namespace Dizi.UI;

/// <summary>The bar for gold and diamonds. Collected currencies fly to its icons.</summary>
public sealed class UITopResource
{
    public const string assetPath = "TopResource/UITopResource";

    /// <summary>Maximum distance that the pieces scatter in each direction.</summary>
    const float BurstRadius = 2.4f;

    /// <summary>Maximum offset of the control points of the pieces' paths in each direction.</summary>
    const float BurstBow = 1.5f;

    const float HomingSeconds = .3f, FlashSeconds = 1;

    static readonly float[] burstSeconds = [0, .1f, .2f, .4f, .4f, .5f, .5f, .5f, .6f, .6f];

    SceneObject topBarObj = null!;
    ClonePool iconPool = null!, diamondPool = null!, flashPool = null!;
    Action? returnBackAction, clickGoShop;

    public int sortingOrder { get; private set; }

    public void Load()
    {
        if (topBarObj != null) return;

        topBarObj = ResourceMgr.LoadSceneObject(ResourceDict.UIWndQ5Dizi(assetPath))!;
        topBarObj.Name = "CommonTopBar";
    }

    public void Init()
    {
        var flyRoot = topBarObj.Child("FlyRoot");
        iconPool = new(flyRoot.Child("ui_baoxiang_jinbi"), flyRoot);
        diamondPool = new(flyRoot.Child("ui_zhuanshi_loop"), flyRoot);
        flashPool = new(flyRoot.Child("ui_chouka_get"), flyRoot.Child("EndEff"));
        topBarObj.Child("Root/Gold/Add").OnClick(OpenShop);
        topBarObj.Child("Root/Stone/Add").OnClick(OpenShop);
        topBarObj.Child("Root/Return").OnClick(() => returnBackAction?.Invoke());
        EventMgr.RegisterEvent(TEventType.UpdateCoinCount, UpdateCoinCount, this);
        EventMgr.RegisterEvent(TEventType.RefreshVMAck, UpdateCoinCount, this);
    }

    /// <summary>Moves the bar to a screen, and shows it there.</summary>
    public void InitShowPos(Transform parent, int sortOrder)
    {
        // The bar may have been destroyed together with the screen that last used it.
        if (topBarObj == null)
        {
            Load();
            Init();
        }

        topBarObj!.SetParent(parent.SceneObject, keepPlace: false);
        topBarObj.Active = true;
        sortingOrder = sortOrder;
    }

    public void Show()
    {
        UpdateCoinCount();
        SetTopBarEnable(true);
    }

    public void UpdateCoinCount()
    {
        if (topBarObj == null) return;

        topBarObj.Get<Text>("Root/Gold/Text").Value = UIStringUtils.ExchangeValue(PlayerAssetsMgr.I.GetVMCount(ConfigID.VM_Gold));
        topBarObj.Get<Text>("Root/Stone/Text").Value = UIStringUtils.ExchangeValue(PlayerAssetsMgr.I.GetVMCount(ConfigID.VM_Diamond));
    }

    public void SetTopBarEnable(bool enable) => topBarObj.Active = enable;

    public void SetReturnCallBack(bool isShowReturn, Action? returnAction)
    {
        topBarObj.Child("Root/Return").Active = isShowReturn;
        returnBackAction = returnAction;
    }

    public void SetClickShopCallBack(Action clickCointCallBack) => clickGoShop = clickCointCallBack;

    public void ClearClickShopCallBack() => clickGoShop = null;

    /// <summary>
    /// Scatters ten pieces from <paramref name="origin"/>, or from the centre of the screen, and lets them fly to their icon.
    /// </summary>
    public void Fly(GameCurrencyEnum type, Transform? origin = null)
    {
        // On a hidden bar the pieces would never leave.
        if (!topBarObj.IsActiveInScene) return;

        var (pieces, icon) = type == GameCurrencyEnum.CURRENCY_DIAMOND ? (diamondPool, "Root/Stone/Img") : (iconPool, "Root/Gold/Img");
        var end = UIHelper.CenterOf(topBarObj.Child(icon).Transform);
        var start = (origin.Alive ?? topBarObj.Child("FlyRoot").Transform).Position;
        foreach (float seconds in burstSeconds) Launch(pieces, start, end, seconds);
    }

    void Launch(ClonePool pieces, Vector3 start, Vector3 end, float seconds)
    {
        var piece = pieces.Show(start);
        var flight = piece.GetOrAdd<PlayParabolaAnimation>();
        flight.Duration = seconds;
        flight.IsXRandom = true;
        flight.IsYRandom = true;
        flight.MinOffsetX = -BurstBow;
        flight.MaxOffsetX = BurstBow;
        flight.MinOffsetY = -BurstBow;
        flight.MaxOffsetY = BurstBow;

        float up = float.DegreesToRadians(PseudoRandom.Range(-50, 50));
        float across = float.DegreesToRadians(PseudoRandom.Range(50, 150));
        var burst = start + BurstRadius * new Vector3(MathF.Cos(across), MathF.Sin(up), 0);
        flight.BeginPlay(start, burst, onComplete: () => Tween.Move(piece.Transform, end, HomingSeconds).OnEnd(Land));

        void Land()
        {
            pieces.Hide(piece);
            var flash = flashPool.Show(end);
            NTimer.CountDown(FlashSeconds, () => flashPool.Hide(flash));
        }
    }

    void OpenShop()
    {
        AudioMgr.Instance.PlaySound(GameAudioID.ui_panel_common_open);
        clickGoShop?.Invoke();
    }

    /// <summary>Pool of copies of a hidden node, which are created on demand and reused.</summary>
    sealed class ClonePool(SceneObject original, SceneObject parent)
    {
        readonly Stack<SceneObject> idle = [];

        public SceneObject Show(Vector3 place)
        {
            var copy = idle.TryPop(out var pooled) ? pooled : original.Clone(parent);
            copy.Transform.Position = place;
            copy.Active = true;
            return copy;
        }

        public void Hide(SceneObject copy)
        {
            if (copy == null) return;

            copy.Active = false;
            idle.Push(copy);
        }
    }
}
