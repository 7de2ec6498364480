namespace Vela.Client;

public partial class PlayerMainPanel // makes room for the camera, and comes back as it was
{
    const int NotWhileFighting = 395;

    TakePhotoPanel? _photos;
    Ticket? _photosLoad;

    /// <summary>What showed before, and does so again.</summary>
    readonly List<SceneObject> _besidePhotos = [];

    /// <summary>None until the player has taken pictures in this scene.</summary>
    public TakePhotoPanel? TakePhotoPanel => _photos.Alive();

    void InitTakePhoto() => BindButton(uiLeftBottom.Get<Button>("Btn_TakePhoto"), OnClickTakePhotoBtn);

    public void OnClickTakePhotoBtn()
    {
        if (Role is not { } role || _photosLoad is { IsOpen: true })
            return;
        if (role.fightState == 1)
            SystemText.ShowNoneSystemText(NotWhileFighting, null);
        else if (_photos.Alive() is { } photos)
            Open(photos);
        else
            LoadPhotos(role);
    }

    void LoadPhotos(CRoleObject asker)
    {
        if (UiPanelData.GetTpl(nameof(TakePhotoPanel)) is not { } row)
            return;
        var ticket = Ticket.Renew(ref _photosLoad);
        UIManager.SpawnLayout(UIManager.LayoutPath + row.sResPath, args =>
        {
            var isWanted = ticket.Take() && this.IsAlive() && ObjectManager.mRole == asker;
            if (args is not [SceneObject layout])
                return; // the screen is still as it was
            if (!isWanted)
            {
                AssetManager.Despawn(layout, AssetManager.DespawnType.Destroy);
                return;
            }
            layout.name = nameof(TakePhotoPanel);
            layout.transform.AttachTo(transform);
            layout.rect!.Stretch();
            _photos = layout.Add<TakePhotoPanel>();
            _photos.Init();
            Open(_photos);
        });
    }

    void Open(TakePhotoPanel photos)
    {
        HideBesidePhotos(photos);
        photos.Open();
        ShowLevelOrFuncPre();
    }

    void HideBesidePhotos(TakePhotoPanel photos)
    {
        _besidePhotos.Clear();
        for (var i = 0; i < transform.childCount; i++)
            if (transform.GetChild(i).sceneObject is { activeSelf: true, name: not "AnalogJoystick" } part && part != photos.sceneObject)
                _besidePhotos.Add(part);
        foreach (var part in _besidePhotos)
            part.SetActive(false);
    }

    /// <summary>The camera is put away.</summary>
    public void EndTakePhotoMode()
    {
        foreach (var part in _besidePhotos)
            part.Alive()?.SetActive(true);
        _besidePhotos.Clear();
        if (targetHP is { } target)
            ShowTargetHP([target]); // its bar knows nothing of the time when it was hidden
        ShowLevelOrFuncPre();
        if (GameSceneManager.IsStationScene())
            Role?.CheckGuildQuiz(); // a question has come or gone since
    }

    /// <param name="bCheckScene">Some scenes are none to take pictures in: the button beside the map goes, too.</param>
    public void CloseTakePhoto(bool bCheckScene)
    {
        _photosLoad?.Close();
        _photos.Alive()?.HidePanel(bNormalClose: true);
        if (bCheckScene && isShowing)
            uiRightTop.Get<SceneObject>("BtnTakePhoto", optional: true).Alive()
                ?.SetActive(GameSceneManager.GetSceneMode() is not (SceneMode.Arena or SceneMode.HeroPedigree) && !GameSceneManager.IsSecretScene());
    }

    partial void DestroyTakePhoto()
    {
        CloseTakePhoto(bCheckScene: false);
        if (_photos.Alive() is { } photos)
            AssetManager.Despawn(photos.sceneObject, AssetManager.DespawnType.Destroy);
        _photos = null;
    }
}
