namespace Logic;

/// <summary>Why a login failed. The player may be shown the number.</summary>
public enum LoginFailEnum
{
    Succeed, HLAutoLoginFail, GSAutoLoginFail, LastServerIDFail, GSGatewayFail,
    GSAuthFail, SDKLoginFail, HLAuthFail, HLGatewayFail, HLNetDisconnect,
}
