using static Vela.Client.AssetManager;

namespace Vela.Client;

public sealed partial class LoginLauncher // the login's picture turns over like a page when the roles come
{
    const string PagePath = "Prefabs/Stage/LoginPage";

    SceneObject? _page;
    Routine? _turning;

    void LoadPage() => LoadAsync(PagePath, TYPERES.ETE_PREFAB, args =>
    {
        if (args is not [SceneObject template])
            return;
        if (this.IsAlive())
            _page = Copy(template);
        Unload(template);
    }, LoadingPriority.Low);

    /// <summary>The player logs in: this is the picture that will turn over.</summary>
    public void KeepPicture() => _page.Alive()?.Get<ConversionEvent>()?.OnConversionStart();

    /// <summary>The page covers the screen until the next panel is there.</summary>
    void TurnPage(string panel)
    {
        if (_page.Alive()?.transform.Find("Page")?.sceneObject is { } page && page.GetInChildren<MeshRenderer>(inactive: true)?.material is { mainTexture: not null } sheet)
        {
            _turning?.Stop();
            _turning = StartRoutine(Turn(page, sheet, panel));
        }
    }

    static IEnumerator Turn(SceneObject page, Material sheet, string panel)
    {
        const float seconds = .9f, patience = 2;
        sheet.SetFloat("_Turned", 0);
        page.SetActive(true);
        for (var end = Clock.RealTime + patience; UIManager.GetPanelScript(panel) is not { isShowing: true } && Clock.RealTime < end;)
            yield return null;
        for (var turned = 0f; turned < 1; turned += Clock.Delta / seconds)
        {
            sheet.SetFloat("_Turned", turned * turned * (3 - 2 * turned));
            yield return null;
        }
        page.SetActive(false);
        DestroyNow(sheet.mainTexture);
        sheet.mainTexture = null;
    }

    void DropPage()
    {
        DestroyNow(_page);
        _page = null;
    }
}
