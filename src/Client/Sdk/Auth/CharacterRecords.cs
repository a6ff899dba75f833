namespace Plorn;

/// <summary>The character that the platform's other services are used for.</summary>
public sealed class SDKCharacterInfo
{
    public string CharacterId = "";
    public string ServerId = "";
    public string AllianceId = "";
    public string AllianceName = "";
    public string JWTToken = "";
    public string NickName = "";
    public string IconUrl = "";
    public string IconFrame = "";
}

/// <summary>The gateway service's response to the authorization of a character.</summary>
public sealed class SDKGateWayResultInfo
{
    /// <summary>Token for requests of the character. Empty if no character is authorized.</summary>
    public string character_jwt_token = "";
    public string character_id_token = "";
    public string account_id = "";
    public long expire_at;

    /// <summary>Minutes until a push token must be uploaded again; -1 if unknown.</summary>
    public long device_token_duration = -1;

    public void SetGateway2Info(string? text)
    {
        if (JsonMembers.Of(text) is not { } answer)
        {
            Log.Error("SetAuth2Info is null");
            return;
        }

        character_jwt_token = answer.Text("jwt");
        character_id_token = answer.Text("id_token");
        account_id = answer.Text("account_id");
        device_token_duration = NumberIn(answer, "device_token_duration", device_token_duration);
        expire_at = NumberIn(answer, "expire_at", expire_at);
    }

    static long NumberIn(JsonMembers answer, string name, long fallback)
    {
        try
        {
            return answer.Get(name, fallback);
        }
        catch (FormatException fault)
        {
            Log.Error($"The character's authorization: {fault.Message}");
            return fallback;
        }
    }
}
