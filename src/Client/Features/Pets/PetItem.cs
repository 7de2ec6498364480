/*
 * Draws one place in the list of pets and passes a tap on it to whoever opened it. OnOpen fills
 * the place from a PetParam, or empties it when there is none, and OnLeave empties it by the same
 * way.
 */
namespace Vela.Client;

/// <summary>A place for a pet, with the one that has it.</summary>
public sealed class PetParam
{
    public delegate void ClickCallBack(PetItem item);

    public PetData? info;
    public ClickCallBack? onClick;
}

/// <summary>A place in the list of pets, opened with a <see cref="PetParam"/>.</summary>
public sealed class PetItem : SubPanelLogic
{
    UIImage img_Icon = null!;
    SceneObject gameObject_SelectMask = null!, gameObject_Sign = null!;
    Button btn_Select = null!;

    public PetData? data { get; private set; }

    public bool IsSelect
    {
        get;
        set => gameObject_SelectMask.SetActive(field = value);
    }

    public override void OnInit()
    {
        (img_Icon, btn_Select) = (Child<UIImage>("img_Icon"), Child<Button>("btn_Select"));
        (gameObject_SelectMask, gameObject_Sign) = (Child("gameObject_SelectMask"), Child("gameObject_Sign"));
    }

    public override void OnOpen(Args? args)
    {
        var param = args is [PetParam given, ..] ? given : new();
        data = param.info;
        img_Icon.sceneObject.SetActive(data is not null);
        gameObject_Sign.SetActive(data?.petState == 1);
        // Comes before the early return, so that a place that is now empty no longer answers for
        // the pet it held before.
        btn_Select.onClick.Clear();
        if (data is null)
            return;
        BindIcon(img_Icon, data.petIcon);
        BindButton(btn_Select, () => param.onClick?.Invoke(this));
    }

    protected override void OnLeave()
    {
        OnOpen(null);
        // OnOpen does not touch the selection, so it has to be taken back here.
        IsSelect = false;
    }
}
