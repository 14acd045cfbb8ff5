namespace Streethaul.Util;

/// <summary>The listeners to API answers and errors. They stay when <see cref="APICallManager"/> is removed with its scene.</summary>
sealed class ApiListeners
{
    public APICallManager.ApiDataEvent? Data;
    public APICallManager.ApiErrorEvent? Error;

    public static ApiListeners Current => Host.Current?.ServiceOrNew<ApiListeners>() ?? new();

    public static void Tell(APICallManager.ErrorType type, APICallManager.Request request)
    {
        if (!request.silent)
            Current.Error?.Invoke(type, request);
    }
}
