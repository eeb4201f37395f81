using static vorel.Utils.Library.Constants;

namespace vorel.Utils;

public static class PathHelper
{
    /// <param name="extension">Empty for none.</param>
    /// <param name="additions">The folders that it lies in, outermost first.</param>
    public static string CompletePathToAsset(string path, string extension, params string[] additions) =>
        Path.Combine([.. additions, extension.Length > 0 ? path.WithExtension(extension) : path]);

    public static string ToResourcesFilePath(this string path) => path.Replace(ASSET_DIRECTORY_SEPARATOR, RESOURCE_DIRECTORY_SEPARATOR);

    public static string ToAssetFilePath(this string path) => path.Replace(RESOURCE_DIRECTORY_SEPARATOR, ASSET_DIRECTORY_SEPARATOR);
}

public static class ResourceLoader<T> where T : Asset
{
    /// <param name="fileName">The name of its class, unless another is given.</param>
    /// <returns>Null when there is no such asset of that class.</returns>
    public static T? Load(string? path, string? fileName = null) =>
        World.Current.Content.FindAsset<T>(Path.Combine(path ?? "", fileName ?? typeof(T).Name).ToResourcesFilePath());
}

public static class Texture2DExtensions
{
    private const int LARGEST_DOWNLOAD = 16 << 20;               // bytes

    private static readonly Lazy<HttpClient> sWeb = new(() => new() { MaxResponseContentBufferSize = LARGEST_DOWNLOAD });

    /// <summary>One point at once; the picture when it has come.</summary>
    public static Texture LoadFromUrl(string url)
    {
        var texture = new Texture(1, 1);
        World.Current.Tasks.Start(texture.LoadFromUrl(url));
        return texture;
    }

    /// <summary>A download that fails, or is no picture, leaves the texture as it is.</summary>
    public static IEnumerator<Wait> LoadFromUrl(this Texture texture, string url)
    {
        var download = Task.Run(() => sWeb.Value.GetByteArrayAsync(url));
        yield return Wait.For(download);
        if (!download.IsCompletedSuccessfully) Log.Warning($"A picture could not be downloaded: {download.Exception?.InnerException?.Message ?? "no answer in time"}");
        else if (World.Current.PictureDecoder?.Invoke(download.Result) is { } picture) texture.Become(picture);
        else Log.Warning("A download is no picture that can be read here");
    }
}
