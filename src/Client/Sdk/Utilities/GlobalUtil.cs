namespace Plorn.Utils;

/// <summary>Values shared by the service platform's modules.</summary>
public static class GlobalUtil
{
    public const string sApiRequestInProgress = "current api request is in progress";
    public const string sGoogleServiceNotAvailable = "Google Service Not Available";
    public const string sGoogleServiceDisconnected = "Service connection is disconnected";

    /// <inheritdoc cref="SDKGateWayResultInfo.character_jwt_token"/>
    public static string sCharacterJwtToken
    {
        get => V3SDKManager.Instance.GateWayResultInfo.character_jwt_token;
        set => V3SDKManager.Instance.GateWayResultInfo.character_jwt_token = value;
    }

    public static string sDeviceInfo { get; set; } = "";
    public static bool sGooglePlayServiceCheck { get; set; }

    public static string sLogSecretKey => BuildSettings.Get("log_secret_key");
    public static string sPayOrderListPath => Path.Combine(Folders.Data, "KRV_Plorn_ORDER_LIST");
    public static string sGplayCompletePaymentPath => Path.Combine(Folders.Data, "Plorn_GPLAY_PATH");
}
