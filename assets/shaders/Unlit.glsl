//! blend=alpha
