//! blend=glow
