/*
 * Passes a click to the callback that was set, then to the subclass's own OnItemClick; being
 * selected is separate and changes only through Selected.
 */
namespace Vela.Client;

/// <summary>A base for entries that can be chosen.</summary>
public class CustomItemBase : Script
{
    public delegate void CallFunction(CustomItemBase item);

    CallFunction? mFun;

    public bool isSelected { get; private set; }

    public virtual void SetInfo(object? value) { }
    /// <summary>
    /// An override has to call this one, as nothing else sets isSelected.
    /// </summary>
    public virtual void Selected(bool value) => isSelected = value;
    public virtual void OnItemClick() { }

    public void SetClickCallBack(CallFunction? fun) => mFun = fun;

    public void OnClick()
    {
        mFun?.Invoke(this);
        OnItemClick();
    }
}

public class CustomItem : CustomItemBase;
