namespace Logic;

/// <summary>Asks the player to rate the game: in the store's own dialog if there is one, otherwise in the game's own.</summary>
public sealed class GradeMgr : Ins<GradeMgr>
{
    /// <summary>A dialog that ends within this time, in milliseconds, is assumed not to have been shown.</summary>
    const long MinShownMilliseconds = 500;

    public void ReqChangeAppraise() => MessageMgr.Send(new ChangeAppraiseReq());

    public void ShowAppStoreJump() => PopupManager.I.ShowPanel<UIGrade>();

    public void ShowInAppReview() => RoutineMgr.StartRoutine(ShowReview(new NoReviewService()));

    public IEnumerator ShowReview(IReviewService review)
    {
        var request = review.RequestReviewFlow();
        while (!request.IsCompleted) yield return null;
        if (request.Result.Error != ReviewErrorCode.NoError)
        {
            ShowAppStoreJump();
            yield break;
        }

        long launchedAt = GameTime.Time;
        var launch = review.LaunchReviewFlow(request.Result.Info);
        while (!launch.IsCompleted) yield return null;
        if (launch.Result != ReviewErrorCode.NoError || GameTime.Time - launchedAt <= MinShownMilliseconds)
            ShowAppStoreJump();
    }
}

public enum ReviewErrorCode { NoError, ErrorRequestingFlow, ErrorLaunchingFlow, PlayStoreNotFound }

/// <summary>A store's dialog for ratings.</summary>
public interface IReviewService
{
    Task<(ReviewErrorCode Error, object? Info)> RequestReviewFlow();
    Task<ReviewErrorCode> LaunchReviewFlow(object? info);
}

/// <summary>Reports that there is no store, so that the game's own dialog opens.</summary>
sealed class NoReviewService : IReviewService
{
    public Task<(ReviewErrorCode, object?)> RequestReviewFlow() => Task.FromResult((ReviewErrorCode.PlayStoreNotFound, (object?)null));
    public Task<ReviewErrorCode> LaunchReviewFlow(object? info) => Task.FromResult(ReviewErrorCode.PlayStoreNotFound);
}
