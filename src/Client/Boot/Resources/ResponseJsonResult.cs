/// <summary>The service platform's answer when a profile picture is uploaded, with an entry for each of its regions.</summary>
public sealed record ResponseJsonResult(ResponseJsonResultItem? cn, ResponseJsonResultItem? en);

public sealed record ResponseJsonResultItem(int code, string? visit_url);
