/*
 * Puts icons, materials, textures and frame movies on the graphics of a panel or part. Icons are
 * just names set on the component, while materials and textures go through LoadPicture, which
 * keeps one Picture for each graphic in _pictures and drops loads that come too late.
 * DestoryImageMaterial gives those assets back when the object is destroyed. Frame movies collect
 * their frames in an array of their own and start when it is full.
 */
using static Vela.Client.AssetManager;

namespace Vela.Client;

public abstract partial class UIBase
{
    /// <summary>What one image was given to show. Loads may overtake each other: only the last one asked for counts.</summary>
    sealed class Picture
    {
        /// <summary>
        /// Number of the newest load. If loads 1 and 2 run and 2 arrives first, 1 finds a 2 here
        /// and is unloaded.
        /// </summary>
        public int Request;
        /// <summary>
        /// What is shown now, kept so that it can be unloaded when the next one arrives or the
        /// owner goes.
        /// </summary>
        public EngineObject? Asset;
    }

    readonly Dictionary<UIGraphic, Picture> _pictures = [];

    /// <summary>A sprite by its name.</summary>
    public void BindIcon(UIImage? component, string? spriteName, bool bSetAlpha = false)
    {
        if (component == null)
        {
            LogHelper.Warning($"cannot bind Icon for null component in {name}");
            return;
        }
        EndWait(component);
        component.spriteName = spriteName ?? "";
        component.noAlphaTex = bSetAlpha;
    }

    /// <summary>Shows a material, black until it is loaded.</summary>
    public void BindImage(Image? component, string assetPath, Action<EngineObject?>? _onLoad = null)
    {
        // A missing component is logged and nothing is loaded, so _onLoad doesn't run either.
        if (component == null)
        {
            LogHelper.Error("cannot bind image for null component");
            return;
        }
        component.color = Color.Black;
        LoadPicture(component, assetPath, TYPERES.ETE_MAT, asset =>
        {
            component.color = Color.White;
            OnImageLoaded(asset, component, _onLoad);
        });
    }

    public void BindImage(string name, string assetPath, bool isPath = false, Action<EngineObject?>? _onLoad = null)
    {
        // A name that isn't found is passed over without a log entry.
        if (Find<Image>(name, isPath) is { } image)
            BindImage(image, assetPath, _onLoad);
    }

    /// <summary>
    /// A failed load arrives as null: material and sprite are both cleared, and the callback still
    /// runs with the null.
    /// </summary>
    public void OnImageLoaded(EngineObject? t, Image component, Action<EngineObject?>? _onLoad = null)
    {
        component.material = t as Material;
        if (t is not Material)
            component.sprite = null;
        _onLoad?.Invoke(t);
    }

    /// <summary>Shows a texture of the interface's own, unseen or black until it is loaded.</summary>
    public void BindRawImage(RawImage? component, string assetPath, Action<RawImage>? _onLoad = null, bool bSetNativeSize = true, bool useAlpha = true) =>
        BindRawTexture(component, "UI/Textures/" + assetPath, _onLoad, bSetNativeSize, useAlpha);

    /// <summary>The same for one that lies elsewhere, by its whole path.</summary>
    public void BindRawTexture(RawImage? component, string path, Action<RawImage>? _onLoad = null, bool bSetNativeSize = false, bool useAlpha = true)
    {
        if (component == null)
        {
            LogHelper.Error("cannot bind image for null component");
            return;
        }
        // The tint hides whatever the component still shows from before, as the old texture stays
        // on it until the new one arrives.
        component.color = useAlpha ? Color.Clear : Color.Black;
        LoadPicture(component, path, TYPERES.ETE_TEXTURE2D_PNG, asset =>
        {
            component.color = Color.White;
            // Null after a failed load. The callback runs all the same, and can tell by the
            // component's empty texture.
            component.texture = asset as Texture;
            if (bSetNativeSize)
                component.SetNativeSize();
            _onLoad?.Invoke(component);
        });
    }

    void LoadPicture(UIGraphic shownOn, string path, TYPERES type, Action<EngineObject?> show)
    {
        if (!_pictures.TryGetValue(shownOn, out var picture))
            _pictures[shownOn] = picture = new();
        // The callback keeps its own number to compare with the newest one when it arrives.
        var request = ++picture.Request;
        LoadAsync(path, type, args =>
        {
            var asset = args is [EngineObject loaded] ? loaded : null;
            // Either the graphic is gone or a later request, or the cleanup, has raised the
            // number. The asset has no user then and goes back at once.
            if (shownOn == null || picture.Request != request)
            {
                Unload(asset);
                return;
            }
            // The old asset is held until its successor is here, and show replaces it on the
            // graphic right after.
            Unload(picture.Asset);
            picture.Asset = asset;
            show(asset);
        });
    }

    /// <summary>Nothing: cells draw the frame of a grade themselves.</summary>
    public void BindItemBox(string name, uint itemGrade, bool isPath = false, ImageType type = ImageType.Sliced) { }
    /// <inheritdoc cref="BindItemBox(string, uint, bool, ImageType)"/>
    public void BindItemBox(Image? component, uint itemGrade, ImageType type = ImageType.Sliced) { }

    /// <summary>Loads the pictures "0", "1" and so on of a folder, and shows the movie once all are there.</summary>
    public void BindFrameMovie(FrameMovie? component, string rootPath, int num)
    {
        if (component == null)
        {
            LogHelper.Error("cannot bind image for null component");
            return;
        }
        // Frames may arrive in any order, and each goes to its own index. With num 0 nothing is
        // loaded and the movie isn't shown.
        var frames = new EngineObject?[num];
        for (var i = 0; i < num; i++)
        {
            // A copy for the callback: the loop variable is shared, and would stand at num by the
            // time a later callback reads it.
            var index = i;
            LoadAsync($"{rootPath}/{index}", TYPERES.ETE_MAT, args =>
            {
                frames[index] = args is [EngineObject asset] ? asset : null;
                OnFrameLoaded(frames, component);
            });
        }
    }

    public void OnFrameLoaded(EngineObject?[] t, FrameMovie? component)
    {
        // Runs after each arrival, and gets past here once no slot is empty. One frame that fails
        // to load therefore keeps the movie from being shown.
        if (component == null || t.Any(static frame => frame == null))
            return;
        component.m_materials = [.. t.OfType<Material>()];
        component.sceneObject.SetActive(true);
    }

    /// <summary>
    /// A subclass that overrides this has to call it, or its listeners stay and its pictures aren't
    /// unloaded.
    /// </summary>
    protected override void Destroyed()
    {
        EndListening();
        DestoryImageMaterial();
    }

    /// <summary>Gives back the materials and textures that were loaded here.</summary>
    public void DestoryImageMaterial()
    {
        foreach (var (shownOn, picture) in _pictures)
        {
            // Callbacks still on their way hold this Picture even after the list is cleared. The
            // raised number makes them unload what they bring.
            picture.Request++;
            Unload(picture.Asset);
            // The asset is given back even if its graphic has gone first; only the reference on a
            // living one needs clearing.
            if (!shownOn.IsAlive())
                continue;
            if (shownOn is RawImage raw)
                raw.texture = null;
            else
                shownOn.material = null;
        }
        _pictures.Clear();
    }
}
