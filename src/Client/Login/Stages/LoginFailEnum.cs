namespace Logic;

/// <summary>Reasons for a failed login. The number may be shown to the player.</summary>
public enum LoginFailEnum
{
    Succeed, HLAutoLoginFail, GSAutoLoginFail, LastServerIDFail, GSGatewayFail,
    GSAuthFail, SDKLoginFail, HLAuthFail, HLGatewayFail, HLNetDisconnect,
}
