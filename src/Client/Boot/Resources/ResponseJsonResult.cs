/// <summary>The service platform's answer to the upload of a profile picture, one entry for each of its regions.</summary>
public sealed record ResponseJsonResult(ResponseJsonResultItem? cn, ResponseJsonResultItem? en)
{
    /// <summary>Where the picture can be fetched; empty when neither region says.</summary>
    public string Address => cn?.visit_url is { Length: > 0 } address ? address : en?.visit_url ?? "";
}

public sealed record ResponseJsonResultItem(int code, string? visit_url);
