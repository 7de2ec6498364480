using System.Runtime.CompilerServices;

namespace Vela.Client;

public abstract partial class UIBase
{
    const int JobsPerSex = 10, FaceSize = 256;

    /// <summary>What an image waits for. It may get another picture before that comes.</summary>
    static readonly ConditionalWeakTable<UIGraphic, string> Awaited = [];

    /// <summary>A player's face: the photo that the player gave, or that of the job and sex.</summary>
    public void BindPhoto(UIImage? uiImage, string roleName, string? iconPath, int job = 1, int sex = 1)
    {
        if (uiImage == null)
            return;
        if (string.IsNullOrEmpty(iconPath) || IsOnWeb(iconPath) && !UploadUtils.IsUploaded(iconPath))
        {
            BindIcon(uiImage, (RoleConfigData.GetTemplate(sex, job % JobsPerSex) ?? RoleConfigData.GetTemplate(1, 1))?.sIcon ?? "");
            return;
        }
        var icons = Config.GetIcon();
        var before = icons.GetValueOrDefault(roleName);
        if (before != iconPath)
        {
            if (IsOnWeb(before))
                WebPictures.Forget(before!);
            icons[roleName] = iconPath;
            Config.SaveIcon(icons);
        }
        BindTexture(uiImage, iconPath);
    }

    static bool IsOnWeb(string? path) => path?.StartsWith("http", StringComparison.Ordinal) == true;

    /// <summary>A picture by its address, unseen until it comes, or a sprite by its name.</summary>
    public void BindTexture(UIImage? uiImage, string iconPath)
    {
        if (IsOnWeb(iconPath))
            ShowFromWeb(uiImage, iconPath);
        else
            BindIcon(uiImage, iconPath);
    }

    /// <summary>The same for a picture of an event, which always has an address.</summary>
    public void BindTexture(UIRawImage? rawImage, string iconPath)
    {
        if (IsOnWeb(iconPath))
            ShowFromWeb(rawImage, iconPath);
    }

    static void ShowFromWeb(UIGraphic? image, string address)
    {
        if (image == null)
            return;
        EndWait(image);
        if (Find(image, address) is { } picture)
        {
            Show(image, address, picture);
            return;
        }
        Awaited.Add(image, address);
        image.sceneObject.SetActive(false);
        UploadCoroutine.StartCoroutineTask(OnMsgDownloadPhoto(image, address));
    }

    static IEnumerator OnMsgDownloadPhoto(UIGraphic image, string address)
    {
        yield return WebPictures.Fetch(address);
        if (image == null || !Awaited.TryGetValue(image, out var wanted) || wanted != address || Find(image, address) is not { } picture)
            yield break;
        EndWait(image);
        Show(image, address, picture);
    }

    static Texture? Find(UIGraphic image, string address) => image is UIImage ? WebPictures.Find(address, FaceSize) : WebPictures.Find(address);

    static void EndWait(UIGraphic image)
    {
        if (Awaited.Remove(image))
            image.sceneObject.SetActive(true);
    }

    static void Show(UIGraphic shownOn, string address, Texture picture)
    {
        if (shownOn is UIRawImage raw)
        {
            raw.texture = picture;
            raw.sceneObject.SetActive(true); // where it has no other picture, its layout hides it
        }
        if (shownOn is not UIImage image)
            return;
        if (!Config.cacheIconDic.TryGetValue(address, out var sprite))
            Config.cacheIconDic[address] = sprite = new() { name = address, texture = picture, area = new(0, 0, picture.width, picture.height) };
        image.sprite = sprite;
        if (!image.enableMask)
            image.material = null;
        image.noAlphaTex = true;
    }
}
